using System.Text.Json;
using System.Text.Json.Serialization;

public enum VoiceSignalKind
{
    /// <summary>The client proves who its player is. The server answers with the same signal.</summary>
    Login = 1,

    /// <summary>The client wants to take part in a call. The server answers with everybody who does, including this player.</summary>
    Join = 2,

    /// <summary>The client leaves the call.</summary>
    Leave = 3,

    /// <summary>The client wants to exchange no more sound with another player.</summary>
    Silence = 4,

    /// <summary>The client takes <see cref="Silence"/> back.</summary>
    Hear = 5,

    /// <summary>The server refuses a login or a call.</summary>
    Refused = 6,

    /// <summary>Somebody takes part in the call.</summary>
    Came = 7,

    /// <summary>Somebody, maybe this player, takes part no more.</summary>
    Left = 8,

    /// <summary>The client has no microphone, so its player can only listen. The server passes this on to the others in the call.</summary>
    OnlyListens = 9,
}

/// <summary>
/// A text message on the connection that carries the sound of calls. The sound travels in binary messages: the speaker's number in the
/// call, the packet's number in two bytes with the lower one first, and the packet of <see cref="VoiceFormat"/>.
/// </summary>
public sealed record VoiceSignal(VoiceSignalKind Kind)
{
    /// <summary>The path of the connection on the web server.</summary>
    public const string Path = "/voice/sound";

    /// <summary>The bytes of a binary message before the sound.</summary>
    public const int HeaderLength = 3;

    /// <summary>Longest message in bytes.</summary>
    public const int LongestMessage = 1500;

    private static readonly JsonSerializerOptions _format = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault };

    /// <summary>See <see cref="VoiceToken"/>. Belongs to <see cref="VoiceSignalKind.Login"/> and <see cref="VoiceSignalKind.Join"/>.</summary>
    public string? Token { get; init; }

    /// <summary>The name of the call.</summary>
    public string? Channel { get; init; }

    /// <summary>The id of the player that the signal is about.</summary>
    public string? Player { get; init; }
    public string? Name { get; init; }

    /// <summary>The player's number in the call.</summary>
    public byte Number { get; init; }

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, _format);

    /// <summary>Returns null if the message is damaged.</summary>
    public static VoiceSignal? Read(ReadOnlySpan<byte> message)
    {
        try
        {
            return JsonSerializer.Deserialize<VoiceSignal>(message, _format);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
