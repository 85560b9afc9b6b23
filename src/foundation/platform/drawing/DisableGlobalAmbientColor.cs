/// <summary>Everything below this object is lit without the global ambient colour.</summary>
public class DisableGlobalAmbientColor : BehaviourBase;
