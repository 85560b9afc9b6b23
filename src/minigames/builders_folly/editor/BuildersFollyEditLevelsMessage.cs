/// <summary>The server allows this developer to change levels.</summary>
public class BuildersFollyEditLevelsMessage(INetMessageReader received) : CasualGameCommand(received);
