/// <summary>A station in the palette. Players drag it onto the board.</summary>
public class BuildersFollyUI_StationButton : BehaviourBase, IPointerEnter, IPointerExit, IPointerDown
{
    private const float HoveredScale = 1.07f, SecondsToGrow = 0.1f;

    public BuildersFollyInputManager? inputManager;
    public BuildersFollyData.ETileTypes tileType;

    protected override void OnDisable()
    {
        Tweens.Kill(Transform);
        Transform.LocalScale = Vector3.One;
        base.OnDisable();
    }

    public void OnPointerEnter(PointerEvent pointer) => Transform.TweenScale(HoveredScale, SecondsToGrow);

    public void OnPointerExit(PointerEvent pointer) => Transform.TweenScale(1, SecondsToGrow);

    public void OnPointerDown(PointerEvent pointer) => inputManager.OrNull()?.TakeStation(tileType);
}
