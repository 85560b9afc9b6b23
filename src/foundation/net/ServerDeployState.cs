/// <summary>The group of game servers from which the director chooses one.</summary>
public enum ServerDeployState { LIVE = 0, RC = 1 }
