/// <summary>Not built yet: will manage the lobbies in which players wait for a game to begin.</summary>
public class LobbyManager : SingletonManagerBase<LobbyManager>;
