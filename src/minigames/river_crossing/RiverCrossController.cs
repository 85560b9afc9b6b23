/// <summary>Over a river, from log to log.</summary>
public partial class RiverCrossController : QuickGamesBase;
