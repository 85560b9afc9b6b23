/// <summary>Tells authoring tools which state a component must be stored in.</summary>
public class ActiveStateEnsurer : BehaviourBase
{
    [Authored] private bool _active = true;
    [Authored] private Behaviour? _component;
}
