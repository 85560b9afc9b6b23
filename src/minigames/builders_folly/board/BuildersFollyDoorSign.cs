/// <summary>An arrow in front of a station's door. It is shown while the player plans, until a path leads there.</summary>
public class BuildersFollyDoorSign : BehaviourBase
{
    public SceneObject arrow;

    protected override void OnUpdate() => arrow.SetActive(
        BuildersFollyGame.instance.OrNull() is { IsPlanning: true } game && !game.tileManager.HasPathAt(Transform.Position));
}
