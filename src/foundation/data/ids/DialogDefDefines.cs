/// <summary>Ids of dialogues, and of what speakers do in them.</summary>
public static class DialogDefDefines
{
    /// <summary>
    /// The shops' ids form no range of their own: four lie between 4803 and 4812, but 6949 is above
    /// all the events' ids. A comparison of numbers can't tell a shop from an event.
    /// </summary>
    public const string BLACKMARKETSHOP = "4812";
    public const string CLOTHINGSHOP = "4805";
    public const string DYESHOP = "4803";
    public const string FURNITURESHOP = "4807";
    public const string INGREDIENTSHOP = "6949";
    /// <summary>
    /// Angry has three ids: 5021 here, 5954 for KOBOLD and 6002 for MARSHFOLK. Code that reacts to
    /// the event for several kinds of speakers has to compare with each of them.
    /// </summary>
    public const string EVENT_ANGRY = "5021";
    public const string EVENT_CONFUSED = "5013";
    public const string EVENT_EXCITED = "5051";
    public const string EVENT_STARTLED = "5052";
    public const string EVENT_KOBOLD_ANGRY = "5954";
    /// <summary>
    /// From here the names rise alphabetically while the ids fall by one per line, from 6002 to
    /// 5981. An event added in between can't fit that row, so don't work out an id from its
    /// position.
    /// </summary>
    public const string EVENT_MARSHFOLK_ANGRY = "6002";
    public const string EVENT_MARSHFOLK_ANNOYED = "6001";
    public const string EVENT_MARSHFOLK_CONFUSION = "6000";
    public const string EVENT_MARSHFOLK_COUGH = "5999";
    public const string EVENT_MARSHFOLK_CRYING = "5998";
    public const string EVENT_MARSHFOLK_DISAGREE = "5997";
    public const string EVENT_MARSHFOLK_DISCOVERY = "5996";
    public const string EVENT_MARSHFOLK_EVILLAUGHTER = "5995";
    public const string EVENT_MARSHFOLK_EXCITED = "5994";
    public const string EVENT_MARSHFOLK_EXHAUSTION = "5993";
    public const string EVENT_MARSHFOLK_GOODJOB = "5992";
    public const string EVENT_MARSHFOLK_HAPPY = "5991";
    public const string EVENT_MARSHFOLK_LAUGHTER = "5990";
    public const string EVENT_MARSHFOLK_RELIEF = "5989";
    public const string EVENT_MARSHFOLK_SAD = "5988";
    public const string EVENT_MARSHFOLK_SARCASM = "5987";
    public const string EVENT_MARSHFOLK_SCARED = "5986";
    public const string EVENT_MARSHFOLK_SINGHUM3D = "5985";
    public const string EVENT_MARSHFOLK_SLEEPING3D = "5984";
    public const string EVENT_MARSHFOLK_SNEEZE = "5983";
    public const string EVENT_MARSHFOLK_STARTLED = "5982";
    public const string EVENT_MARSHFOLK_TALKING = "5981";
}
