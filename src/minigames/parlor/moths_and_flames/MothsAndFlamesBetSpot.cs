/// <summary>A place for the token. It stands for a bet: two or three moths or flames.</summary>
public class MothsAndFlamesBetSpot : BehaviourBase, IPointerClick
{
    /// <summary>A light that invites to choose.</summary>
    [Authored] private SceneObject _locationIndicator;

    /// <summary>Shown when the bet has won. Its lights surround the token as well: blue for moths, orange for flames.</summary>
    [Authored] private SceneObject _circleGlowFX;

    [Runtime] public MothsAndFlamesGame? Game;
    [Runtime] public MothsAndFlamesRules.EBetTypes betType;

    public Vector3 selectedPosition => Transform.Position;

    public void ShowIndicator(bool inShow) => _locationIndicator.SetActive(inShow);

    public void ShowGlow(bool inShow) => _circleGlowFX.SetActive(inShow);

    public void OnPointerClick(PointerEvent pointer) => Game.OrNull()?.Choose(this, picksUp: true);
}
