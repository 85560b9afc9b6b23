/// <summary>Opens the plain list of the star shop's packs, or the products of the store page.</summary>
public sealed class OpenStarShop : ActionTask
{
    public bool storePage;

    public override string Info => storePage ? "Open the store page's products" : "Open the list of fallen stars";

    protected override void OnExecute()
    {
        if (storePage)
            UI_Window_IAPShop.OpenWindow();
        else
            UI_Window_AstralShop.OpenWindow();
        EndAction();
    }
}
