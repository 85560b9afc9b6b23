/// <summary>Tells authoring tools whether to store a component as enabled or disabled. Does nothing in the game.</summary>
public class ActiveStateEnsurer : BehaviourBase
{
    [Authored] private bool _active = true;
    [Authored] private Behaviour? _component;
}
