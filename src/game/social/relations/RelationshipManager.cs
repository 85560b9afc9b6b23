/// <summary>Whom the player follows and blocks.</summary>
public partial class RelationshipManager : SingletonManagerBase<RelationshipManager>;
