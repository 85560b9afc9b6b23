/// <summary>Asks for a popup. The callback gets the name of the button that closed it.</summary>
public class PopupAndCallbackMessage(string message, string title, Action<string> callback) : Message
{
    public string message = message;
    public string title = title;
    public Action<string> callback = callback;
}
