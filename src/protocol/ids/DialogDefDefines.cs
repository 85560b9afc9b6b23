/// <summary>Ids of dialogues, and of what speakers do in them.</summary>
public static class DialogDefDefines
{
    /// <summary>
    /// Dialogue ids are not shop ids: the black market is 4812 here and 4957 in ShopDefDefines.
    /// Both are strings, so the compiler accepts one in place of the other.
    /// </summary>
    [NotYetDefined] public const string BLACKMARKETSHOP = "4812";
    [NotYetDefined] public const string CLOTHINGSHOP = "4805";
    [NotYetDefined] public const string DYESHOP = "4803";
    [NotYetDefined] public const string FURNITURESHOP = "4807";
    [NotYetDefined] public const string INGREDIENTSHOP = "6949";
    /// <summary>
    /// Angry, excited and startled occur again for the marshfolk under ids of their own, as 5021
    /// here and 6002 there.
    /// </summary>
    [NotYetDefined] public const string EVENT_ANGRY = "5021";
    [NotYetDefined] public const string EVENT_CONFUSED = "5013";
    [NotYetDefined] public const string EVENT_EXCITED = "5051";
    [NotYetDefined] public const string EVENT_STARTLED = "5052";
    /// <summary>
    /// The one kobold entry; its id, 5954, lies below the marshfolk block, which starts at 5981.
    /// </summary>
    [NotYetDefined] public const string EVENT_KOBOLD_ANGRY = "5954";
    /// <summary>
    /// From here to EVENT_MARSHFOLK_TALKING the names are in alphabetical order and the ids fall by
    /// one per line, from 6002 to 5981. The block has no gaps, so a name added in its alphabetical
    /// place breaks the pattern; don't work out an id from its position.
    /// </summary>
    [NotYetDefined] public const string EVENT_MARSHFOLK_ANGRY = "6002";
    [NotYetDefined] public const string EVENT_MARSHFOLK_ANNOYED = "6001";
    [NotYetDefined] public const string EVENT_MARSHFOLK_CONFUSION = "6000";
    [NotYetDefined] public const string EVENT_MARSHFOLK_COUGH = "5999";
    [NotYetDefined] public const string EVENT_MARSHFOLK_CRYING = "5998";
    [NotYetDefined] public const string EVENT_MARSHFOLK_DISAGREE = "5997";
    [NotYetDefined] public const string EVENT_MARSHFOLK_DISCOVERY = "5996";
    [NotYetDefined] public const string EVENT_MARSHFOLK_EVILLAUGHTER = "5995";
    [NotYetDefined] public const string EVENT_MARSHFOLK_EXCITED = "5994";
    [NotYetDefined] public const string EVENT_MARSHFOLK_EXHAUSTION = "5993";
    [NotYetDefined] public const string EVENT_MARSHFOLK_GOODJOB = "5992";
    [NotYetDefined] public const string EVENT_MARSHFOLK_HAPPY = "5991";
    [NotYetDefined] public const string EVENT_MARSHFOLK_LAUGHTER = "5990";
    [NotYetDefined] public const string EVENT_MARSHFOLK_RELIEF = "5989";
    [NotYetDefined] public const string EVENT_MARSHFOLK_SAD = "5988";
    [NotYetDefined] public const string EVENT_MARSHFOLK_SARCASM = "5987";
    [NotYetDefined] public const string EVENT_MARSHFOLK_SCARED = "5986";
    [NotYetDefined] public const string EVENT_MARSHFOLK_SINGHUM3D = "5985";
    [NotYetDefined] public const string EVENT_MARSHFOLK_SLEEPING3D = "5984";
    [NotYetDefined] public const string EVENT_MARSHFOLK_SNEEZE = "5983";
    [NotYetDefined] public const string EVENT_MARSHFOLK_STARTLED = "5982";
    [NotYetDefined] public const string EVENT_MARSHFOLK_TALKING = "5981";
}
