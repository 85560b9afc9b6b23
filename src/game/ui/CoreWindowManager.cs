/// <summary>Opens and closes windows.</summary>
public partial class CoreWindowManager : CoreManagerBase<CoreWindowManager>
{
    /// <summary>Closes every loaded window but one, sparing the layers it is told to.</summary>
    public static void CloseAllWindows(object? inExceptionWindow = null, bool inIgnoreWindowLayer = false, bool inIgnoreOverlayLayer = false,
        bool inIgnorePopupLayer = false) { }
}
