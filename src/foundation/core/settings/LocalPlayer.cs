/// <summary>
/// What the foundation asks about the player, whose creature, account and rooms belong to the features above it. The game
/// sets <see cref="Current"/> at its start; without a game everything has its neutral answer. Don't add questions: a
/// feature that wants to know something listens to a message instead.
/// </summary>
public class LocalPlayer
{
    public static LocalPlayer Current { get; set; } = new();

    /// <summary>The account's id; null before the login.</summary>
    public virtual string? UserId => null;

    /// <summary>The definition of the level the player is in; null or empty outside levels.</summary>
    public virtual string? Level => null;

    /// <summary>The player's creature is complete and stands in the world.</summary>
    public virtual bool IsBuilt => false;

    /// <summary>Where the player's creature stands; null without one.</summary>
    public virtual Transform? Body => null;

    /// <summary>The camera that decides from which side the player hears a sound.</summary>
    public virtual Transform? Ears => null;

    /// <summary>A feature deals with a lost connection itself: the login form, or a room that is being joined again.</summary>
    public virtual bool HandlesLoss => false;

    /// <summary>Time windows of definitions don't apply to this player (a developer's option).</summary>
    public virtual bool BypassesAvailability => false;

    public virtual bool WantsTooltips => true;

    /// <summary>One click locks the pointer for looking around, instead of holding the button.</summary>
    public virtual bool TogglesOrbit => false;

    /// <summary>How many characters of a talk are shown so far. Animated texts wait for it.</summary>
    public virtual float CharactersTold => float.PositiveInfinity;

    /// <summary>The game server has accepted the login.</summary>
    public virtual void LoggedIn(LoginData data) { }

    /// <summary>The link to the chat service stands: the session can begin.</summary>
    public virtual void StartChat() { }

    /// <summary>The link to the voice service stands: the session can begin.</summary>
    public virtual void StartVoice() { }
}
