/// <summary>Friends and the party.</summary>
public partial class UI_Window_Social : UI_Window;
