using System.Text.Json.Nodes;

/// <summary>What an object of a home is.</summary>
public enum SanctuaryType { House = 0, Land = 1, Placed = 2 }

/// <summary>
/// What the server adds to the description of an object in a home. The owner's client knows its items already, so only visitors receive
/// them whole.
/// </summary>
/// <param name="Json">The item; for the owner, only the house's component of the house; null if there is nothing to send.</param>
/// <param name="Index">The surface on which a placed object stands, or the room that it covers.</param>
/// <param name="ParentItemId">The object on which a placed object stands; empty for none.</param>
/// <param name="StateId">For example whether a lamp is on.</param>
public readonly record struct SanctuaryObjectDetails(SanctuaryType Type, JsonNode? Json, int Index = 0, string ParentItemId = "", int StateId = -1)
    : IXtDataWriter
{
    /// <param name="isOwn">The reader is the home's owner.</param>
    public static SanctuaryObjectDetails Read(INetMessageReader data, bool isOwn)
    {
        var type = data.ReadEnum<SanctuaryType>();
        var json = type == SanctuaryType.House || !isOwn ? data.ReadJsonCompressed() : null;
        return type == SanctuaryType.Placed ? new(type, json, data.ReadInt(), data.ReadString(), data.ReadInt()) : new(type, json);
    }

    public void WriteData(INetMessageWriter writer)
    {
        writer.WriteInt((int)Type);
        if (Json is not null)
            writer.WriteString(XtText.Pack(XtText.ToText(Json)));
        if (Type == SanctuaryType.Placed)
            writer.WriteInt(Index).WriteString(ParentItemId).WriteInt(StateId);
    }
}
