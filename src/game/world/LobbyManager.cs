/// <summary>Waiting rooms of games.</summary>
public class LobbyManager : SingletonManagerBase<LobbyManager>;
