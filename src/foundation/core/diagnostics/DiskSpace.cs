public static class DiskSpace
{
    /// <summary>Free bytes where the game keeps its files; -1 if that cannot be told.</summary>
    public static long FreeSpace
    {
        get
        {
            try
            {
                return PersistentDataPathUtil.PersistentDataPath is { } folder ? new DriveInfo(folder).AvailableFreeSpace : -1;
            }
            catch (Exception exception)
            {
                Dbg.LogException(exception);
                return -1;
            }
        }
    }
}
