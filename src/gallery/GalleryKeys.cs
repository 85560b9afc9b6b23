/// <summary>Lets the Tab key go through all controls of a gallery, as it does in the windows of the game.</summary>
public sealed class GalleryKeys : Behaviour
{
    protected override void OnEnable() => Focus.TabPressed += SelectNext;
    protected override void OnDisable() => Focus.TabPressed -= SelectNext;

    private void SelectNext(bool backwards) => CoreWindowManager.SelectNextControl(SceneObject, backwards);
}
