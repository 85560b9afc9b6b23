/// <summary>How long an arrived message is held back.</summary>
public enum QueueMessageMode
{
    Never = 0,

    /// <summary>Until the game server has logged the player in, or the player is known.</summary>
    NotLoggedIn = 1,

    /// <summary>While a loading screen asks for it.</summary>
    Loading = 2,
    InMenuOrLoading = 3,
    LoadingUnlessInMenu = 4,
    LoadingOrAvatarLoading = 5,
}

/// <summary>Marks a static method of a handler class: it gets every message with this key.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public class MessageRouteAttribute(string cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : Attribute
{
    public readonly string Cmd = cmd;
    public readonly QueueMessageMode QueueMode = queueMode;

    public MessageRouteAttribute(XtCmd cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : this(XtCmdEx.Cmd(cmd), queueMode) { }
}

/// <summary>Marks a message class: every message with this key becomes one and travels over the bus.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RoutedMessageAttribute : MessageRouteAttribute
{
    public RoutedMessageAttribute(string cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : base(cmd, queueMode) { }

    public RoutedMessageAttribute(XtCmd cmd, QueueMessageMode queueMode = QueueMessageMode.Never) : base(cmd, queueMode) { }
}

/// <summary>Marks a static method in the namespace <c>Server.Fake</c>: it answers a command that the client sends while offline.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class FakeMessageRouteAttribute(XtCmd cmd) : MessageRouteAttribute("fake." + XtCmdEx.Cmd(cmd));

/// <summary>Marks a static class whose methods carry routes.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageRouteHandlerAttribute : Attribute;

/// <summary>Names the command that a method sends, for readers.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageSenderAttribute(string cmd, bool allowRedundant = false) : Attribute
{
    public readonly string Cmd = cmd;
    public readonly bool AllowRedundant = allowRedundant;

    public MessageSenderAttribute(XtCmd cmd, bool allowRedundant = false) : this(XtCmdEx.Cmd(cmd), allowRedundant) { }
}
