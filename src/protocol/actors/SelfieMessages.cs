/// <summary>What a photo shows, and where it was taken.</summary>
public class SelfieRequest : ServerMessage
{
    public SelfieRequest(string volumeDefId, string[] shownDefIds) => (VolumeDefId, ShownDefIds) = (volumeDefId, shownDefIds);

    public SelfieRequest(INetMessageReader data) : base(data) => (VolumeDefId, ShownDefIds) = (data.ReadDefId(), data.ReadStringArray());

    public string VolumeDefId { get; }
    public string[] ShownDefIds { get; }

    /// <summary>
    /// The count must come before the texts, because WriteArray adds no length and ReadStringArray
    /// reads one first: two shown ids make four fields, the place, 2 and both ids.
    /// </summary>
    public override void Write(INetMessageWriter fields) => fields.WriteDefId(VolumeDefId).WriteInt(ShownDefIds.Length).WriteArray(ShownDefIds);
}
