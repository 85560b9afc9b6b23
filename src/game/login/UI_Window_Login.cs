/// <summary>The form that players log in with.</summary>
public partial class UI_Window_Login : BehaviourBase
{
    /// <summary>While it exists, it deals with lost connections itself.</summary>
    public static bool IsThere => Objects.First<UI_Window_Login>().Exists();
}
