/// <summary>Ids of the proportions of a creature that players can change.</summary>
public static class ActorScaleGroupDefDefines
{
    public const string HEAD_SCALE = "698";
    public const string EAR_SCALE = "699";
    public const string TAIL_LENGTH = "700";
    public const string TAIL_THICKNESS = "701";
    public const string WING_SCALE = "702";
    public const string FEET_SCALE = "703";
    public const string LEG_THICKNESS = "704";
    /// <summary>
    /// The ids jump from 704 to 709 here, so they can't be found by counting on from HEAD_SCALE.
    /// </summary>
    public const string CHARACTER_SCALE = "709";
    [NotYetDefined] public const string CHARACTER_HEIGHT = "710";
    [NotYetDefined] public const string CHARACTER_LENGTH = "711";
    /// <summary>
    /// This is the id of the proportion. The horns themselves are
    /// ActorBodyPartNodeDefDefines.HORNS, 3129, just one lower.
    /// </summary>
    public const string HORN_SCALE = "3130";
    [NotYetDefined] public const string CHARACTER_PLUMPITUDE = "6601";
}
