/// <summary>Turns the global ambient colour off for this object and all objects below it.</summary>
public class DisableGlobalAmbientColor : BehaviourBase;
