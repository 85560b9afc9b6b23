/// <summary>The sounds of a class of creatures.</summary>
public partial class AudioActorNoSO : BehaviourBase;
