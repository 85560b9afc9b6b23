/// <summary>Waiting rooms of games.</summary>
public partial class LobbyManager : SingletonManagerBase<LobbyManager>;
