/// <summary>Starts several effects again. Events and animations call it.</summary>
public class PlayAllFX : BehaviourBase
{
    public List<SceneObject> fxObjects = [];

    [Callable]
    public void PlayAll()
    {
        foreach (var one in fxObjects)
        {
            CoreSharedUtils.SetActive(one, false);
            CoreSharedUtils.SetActive(one, true);
        }
    }
}
