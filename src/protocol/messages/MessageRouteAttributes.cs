/// <summary>How long a received message waits before it is delivered.</summary>
public enum QueueMessageMode
{
    Never = 0,

    /// <summary>Until the player is logged in on the game server, or the user's data is known.</summary>
    NotLoggedIn = 1,

    /// <summary>While a loading screen asks for it.</summary>
    Loading = 2,

    // Messages with the following modes do not wait at present.
    InMenuOrLoading = 3,
    LoadingUnlessInMenu = 4,
    LoadingOrAvatarLoading = 5,
}

/// <summary>Marks a static method of a handler class. The method gets all messages with this key.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public class MessageRouteAttribute(string cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : Attribute
{
    public readonly string Cmd = cmd;
    public readonly QueueMessageMode QueueMode = queueMode;

    public MessageRouteAttribute(XtCmd cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : this(XtCmdEx.Cmd(cmd), queueMode) { }
}

/// <summary>Marks a message class. Messages with this key are sent over the message bus as objects of the class.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RoutedMessageAttribute : MessageRouteAttribute
{
    public RoutedMessageAttribute(string cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : base(cmd, queueMode) { }

    public RoutedMessageAttribute(XtCmd cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : base(cmd, queueMode) { }
}

/// <summary>
/// Marks a static method in the namespace <c>Server.Fake</c> that answers a command of the client while the game runs without
/// a server.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class FakeMessageRouteAttribute(XtCmd cmd) : MessageRouteAttribute("fake." + XtCmdEx.Cmd(cmd));

/// <summary>Marks a static class whose methods handle messages.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageRouteHandlerAttribute : Attribute;

/// <summary>Tells readers of the code which command a method sends.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageSenderAttribute(string cmd, bool allowRedundant = false) : Attribute
{
    public readonly string Cmd = cmd;
    public readonly bool AllowRedundant = allowRedundant;

    public MessageSenderAttribute(XtCmd cmd, bool allowRedundant = false) : this(XtCmdEx.Cmd(cmd), allowRedundant) { }
}
