// The panel that floats over the selected object.
public partial class SanctuaryController
{
    private const string ItemPanelBundle = "sanctuary/decorating/SelectedItem";

    private UI3D_SanctuaryItem? _sanctuaryItem3DUI;

    /// <summary>Counts the changes, so that an element that loads too late is not kept.</summary>
    private int _itemPanelRequest;

    private void ShowItemPanel(bool inShown)
    {
        int request = ++_itemPanelRequest;
        if (!inShown)
        {
            _sanctuaryItem3DUI.OrNull()?.SceneObject.Destroy();
            _sanctuaryItem3DUI = null;
            return;
        }
        if (_sanctuaryItem3DUI.Exists())
            return;
        UI_ScreenSpaceTransformCanvas.instance.OrNull()?.InstantiateFromBundleAndSetTarget<UI3D_SanctuaryItem>(ItemPanelBundle, Transform,
            UI_ScreenSpaceTransformCanvas.ScreenSpaceTransformType.SanctuaryItem, panel =>
            {
                if (request == _itemPanelRequest && this.Exists())
                    _sanctuaryItem3DUI = panel;
                else
                    panel.OrNull()?.SceneObject.Destroy();
            });
    }
}
