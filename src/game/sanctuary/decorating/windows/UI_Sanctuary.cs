/// <summary>Marks the root of the interface in a home's scene.</summary>
public class UI_Sanctuary : BehaviourBase;
