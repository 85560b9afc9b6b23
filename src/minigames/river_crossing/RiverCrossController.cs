/// <summary>Over a river, from log to log.</summary>
public class RiverCrossController : QuickGamesBase;
