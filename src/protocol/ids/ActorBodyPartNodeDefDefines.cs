/// <summary>Ids of the exchangeable parts of a creature's body.</summary>
public static class ActorBodyPartNodeDefDefines
{
    public const string HEAD = "128";
    public const string TAIL = "129";
    public const string WINGS = "131";
    public const string EARS = "139";
    [NotYetDefined] public const string CAPE = "146";
    public const string BODY = "259";
    public const string LEGS = "611";
    /// <summary>
    /// Not the FXATTACHMENT of ActorAttachNodeGroupDefDefines, which is 1788. HEAD, TAIL, BODY and
    /// LEGS also occur in both classes with different ids, so check which class a caller uses.
    /// </summary>
    [NotYetDefined] public const string FXATTACHMENT = "1793";
    public const string HORNS = "3129";
    [NotYetDefined] public const string BUILDORDER = "4211";
    [NotYetDefined] public const string SPARK = "7541";
}
