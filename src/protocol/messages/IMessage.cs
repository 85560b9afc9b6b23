/// <summary>A message on the message bus.</summary>
public interface IMessage
{
    /// <summary>The key under which the message is sent. The bus sets it before each dispatch.</summary>
    string? EventId { get; set; }

    /// <summary>Called after the dispatch. A pooled message goes back to its pool: nobody may read its fields from then on.</summary>
    void ReturnToPool();
}

/// <summary>A message with a tag. Only listeners with the same tag or without any tag hear it.</summary>
public interface ITaggedMessage
{
    string? GetTag();
}
