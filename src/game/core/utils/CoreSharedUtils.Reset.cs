public static partial class CoreSharedUtils
{
    /// <summary>
    /// UI_Reset.Reset calls this overload; the debug buttons pass an error and a code.
    /// </summary>
    public static void CoreReset() { }
}
