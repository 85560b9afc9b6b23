/// <summary>What travels over the message bus.</summary>
public interface IMessage
{
    /// <summary>The key under which it travels; the bus writes it before each dispatch.</summary>
    string? EventId { get; set; }

    /// <summary>The dispatch is over. Pooled messages go back to their pool: their fields mean nothing from here on.</summary>
    void ReturnToPool();
}

/// <summary>A message that only the listeners of its tag, and those without one, receive.</summary>
public interface ITaggedMessage
{
    string? GetTag();
}

public class Message : IMessage
{
    public Message() { }

    public Message(string eventId) => EventId = eventId;

    public virtual string? EventId { get; set; }

    public virtual void ReturnToPool() { }
}

public class TaggedMessage : Message, ITaggedMessage
{
    protected string? _tag;

    public TaggedMessage() { }

    public TaggedMessage(string tag) => _tag = tag;

    public TaggedMessage(string eventId, string tag) : base(eventId) => _tag = tag;

    public virtual string? GetTag() => _tag;
}

/// <summary>Asks for a popup; whoever shows it calls back with the name of the button that closed it.</summary>
public class PopupAndCallbackMessage(string message, string title, Action<string> callback) : Message
{
    public string message = message;
    public string title = title;
    public Action<string> callback = callback;
}
