/// <summary>Not built yet: a game in which players cross a river on floating logs. World events already check for this class.</summary>
public class RiverCrossController : QuickGamesBase;
