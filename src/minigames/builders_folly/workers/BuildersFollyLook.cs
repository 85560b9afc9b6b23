/// <summary>Gives each worker one of several bodies, so that players can tell them apart.</summary>
public class BuildersFollyLook : BehaviourBase
{
    private static int _next;

    public SceneObject[] bodies = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        bodies[_next++ % bodies.Length].SetActive(true);
    }
}
