/// <summary>Lets the Tab key go through all controls of a gallery, as it does in the windows of the game.</summary>
public sealed class GalleryKeys : Behaviour
{
    protected override void OnUpdate()
    {
        if (Keyboard.WasPressed(Key.Tab))
            CoreWindowManager.SelectNextControl(SceneObject, backwards: (Keyboard.Modifiers & KeyModifiers.Shift) != 0);
    }
}
