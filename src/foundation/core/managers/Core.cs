/// <summary>The game's main app root. <c>GameCore</c> derives from it and adds the managers of the features.</summary>
public class Core : CoreBase<Core>;
