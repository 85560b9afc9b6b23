/// <summary>The game's message bus.</summary>
public class MessageManager : CoreMessageManager
{
    [SetInstance] public static MessageManager? instance;
}
