/// <summary>
/// Facts about the player that the foundation needs, but that only the features above it know. The game sets
/// <see cref="Current"/> when it starts; without a game, these defaults hold. Don't add members: send a message instead, to
/// which the features can listen.
/// </summary>
public class LocalPlayer
{
    public static LocalPlayer Current { get; set; } = new();

    /// <summary>The account's id; null before the login.</summary>
    public virtual string? UserId => null;

    /// <summary>The definition of the level the player is in; null or empty outside levels.</summary>
    public virtual string? Level => null;

    /// <summary>True when the player's creature is complete and stands in the world.</summary>
    public virtual bool IsBuilt => false;

    /// <summary>The transform of the player's creature; null without one.</summary>
    public virtual Transform? CreatureTransform => null;

    /// <summary>The camera. Its direction decides from which side the player hears a sound.</summary>
    public virtual Transform? CameraTransform => null;

    /// <summary>True if a feature handles a lost connection itself: the login form, or a room that is being joined again.</summary>
    public virtual bool HandlesLoss => false;

    /// <summary>If true, definitions with a limited time are always available to this player. An option for developers.</summary>
    public virtual bool BypassesAvailability => false;

    public virtual bool WantsTooltips => true;

    /// <summary>If true, one click turns looking around on or off. Otherwise the player holds the button.</summary>
    public virtual bool TogglesOrbit => false;

    /// <summary>How many characters of a dialogue are visible so far. Effects of animated texts wait for their characters.</summary>
    public virtual float VisibleCharacters => float.PositiveInfinity;

    /// <summary>Called when the game server has accepted the login.</summary>
    public virtual void LoggedIn(LoginData data) { }

    /// <summary>Called when the chat service is connected, to start the session.</summary>
    public virtual void StartChat() { }

    /// <summary>Called when the voice service is connected, to start the session.</summary>
    public virtual void StartVoice() { }
}
