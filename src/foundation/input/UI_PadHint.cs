/// <summary>Shows an object, such as the name of a button, only while the player uses a gamepad.</summary>
public class UI_PadHint : BehaviourBase
{
    [Authored] private SceneObject? _hint;

    /// <summary>Shown instead while the player uses mouse or keyboard.</summary>
    [Authored] private SceneObject? _otherwise;

    protected override void OnUpdate()
    {
        _hint.OrNull()?.SetActive(ControlHint.ShowsGamepad);
        _otherwise.OrNull()?.SetActive(!ControlHint.ShowsGamepad);
    }
}
