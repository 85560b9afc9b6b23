/// <summary>Base of most messages. Events without data are sent as plain objects of this class.</summary>
public class Message : IMessage
{
    public Message() { }

    public Message(string eventId) => EventId = eventId;

    public virtual string? EventId { get; set; }

    public virtual void ReturnToPool() { }
}

/// <summary>Base of messages with a tag.</summary>
public class TaggedMessage : Message, ITaggedMessage
{
    protected string? _tag;

    public TaggedMessage() { }

    public TaggedMessage(string tag) => _tag = tag;

    public TaggedMessage(string eventId, string tag) : base(eventId) => _tag = tag;

    public virtual string? GetTag() => _tag;
}
