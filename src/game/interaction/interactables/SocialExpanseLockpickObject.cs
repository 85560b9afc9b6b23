/// <summary>Marks a lock pick that lies in a land.</summary>
public class SocialExpanseLockpickObject : BehaviourBase;
