// The panel beside a selected object. Not built yet.
public partial class SanctuaryController
{
    private void ShowItemPanel(bool inShown) { }
}
