/// <summary>The figure that hops over the logs of a <see cref="RiverCrossController"/>.</summary>
public class RiverCrossPlayerController : BehaviourBase
{
    public enum EPlayerState { ON_GROUND = 0, MOVING = 1, IN_WATER = 2, ON_LOG = 3 }

    [Authored] private SceneObject _standingImage, _movingImage, _sinkingImage;

    public EPlayerState state { get; private set; }

    /// <summary>Turns the figure into the direction of its next hop.</summary>
    public void StartMove(int x, int y)
    {
        Transform.LocalAngles = new Vector3(0, 0, x != 0 ? -90 * x : y < 0 ? 180 : 0);
        Land(EPlayerState.MOVING);
    }

    public void Land(EPlayerState place)
    {
        state = place;
        _standingImage.SetActive(place is EPlayerState.ON_GROUND or EPlayerState.ON_LOG);
        _movingImage.SetActive(place == EPlayerState.MOVING);
        _sinkingImage.SetActive(place == EPlayerState.IN_WATER);
    }
}
