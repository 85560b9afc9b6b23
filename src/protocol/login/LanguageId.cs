/// <summary>Languages as the game server numbers them.</summary>
public enum LanguageId { English = 0, Spanish = 1, Portuguese = 2, French = 3, German = 4, Russian = 6 }
