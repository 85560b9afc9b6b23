/// <summary>One text of the game.</summary>
public partial class LocalizationDef : BaseDef;
