/// <summary>Ids of the places on a creature where clothing is worn.</summary>
public static class ActorAttachNodeGroupDefDefines
{
    /// <summary>
    /// Ids stay strings, as ReadDefId and WriteDefId pass them on without parsing. HEAD is 628 here
    /// but 128 in ActorBodyPartNodeDefDefines, so the two classes can't stand in for each other.
    /// </summary>
    public const string HEAD = "628";
    public const string FACE = "630";
    public const string NECK = "634";
    public const string NECKLACE = "640";
    public const string LEGS = "643";
    public const string TAIL = "649";
    public const string BODY = "654";
    public const string BACK = "1364";
    public const string FXATTACHMENT = "1788";
    public const string EAR = "13958";
    public const string SHOULDER = "13959";
    public const string POINTOFTAIL = "13960";
}
