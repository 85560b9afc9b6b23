/// <summary>The face and the state of one of the two in a trade.</summary>
public class TradeSide : BehaviourBase
{
    [Authored] private TexturePicture _portrait;
    [Authored] private SceneObject _choosing;
    [Authored] private SceneObject _ready;

    public TexturePicture Portrait => _portrait;

    public void ShowReady(bool isReady)
    {
        _choosing.SetActive(!isReady);
        _ready.SetActive(isReady);
    }
}
