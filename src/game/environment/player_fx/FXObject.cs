/// <summary>Marks the root of an effect that <see cref="FXController"/> attaches to objects.</summary>
public class FXObject : BehaviourBase;
