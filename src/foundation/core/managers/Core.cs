/// <summary>The game's main app root. <c>GameCore</c> above adds the managers, most of which belong to features.</summary>
public class Core : CoreBase<Core>;
