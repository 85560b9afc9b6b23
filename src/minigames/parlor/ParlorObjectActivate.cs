/// <summary>Lets clip events show and hide an object.</summary>
[NotYetUsed("The effects of the parlor's games are switched on by their code.")]
public class ParlorObjectActivate : BehaviourBase
{
    public SceneObject hiddenObject;

    [Callable]
    public void FXActivate() => hiddenObject.SetActive(true);

    [Callable]
    public void FXDeactivate() => hiddenObject.SetActive(false);
}
