/// <summary>Tells authoring tools whether to store a component as enabled or disabled. Does nothing in the game.</summary>
[NotYetUsed("For authoring tools that switch components on and off.")]
public class ActiveStateEnsurer : BehaviourBase
{
    [Authored] private bool _active = true;
    [Authored] private Behaviour? _component;
}
