// Saved looks of the home.
public partial class SanctuaryController
{
    /// <summary>Places everything as in a saved look. The server tells when the home has changed.</summary>
    public static void LoadSanctuaryLook(SanctuaryLookItemComponent? inSanctuaryLook)
    {
        if (inSanctuaryLook?.item is { } look && look.Id != UserManager.Me?.ActiveSanctuaryLookItem?.item.Id)
            SanctuaryXtHandler.RequestSanctuaryLookLoad(look.Id).FireAndForget();
    }
}
