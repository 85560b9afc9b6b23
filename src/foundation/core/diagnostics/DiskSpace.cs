/// <summary>Tells how much room the device has for the game's files.</summary>
public static class DiskSpace
{
    /// <summary>Free bytes; -1 if unknown.</summary>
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
