using System.Security.Cryptography;
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>The link that sets up voice calls. Their sound has a connection of its own; see <see cref="VoiceSound"/>.</summary>
[ServerPart]
internal sealed class VoiceLink(IServiceProvider services) : ServiceLink(ServerLink.Voice, "session.start", services)
{
    private readonly Dictionary<string, string> _keys = [];

    /// <summary>The key with which a player's client signs its tokens; empty if the player has none. See <see cref="VoiceToken"/>.</summary>
    public string KeyOf(string uuid) => _keys.GetValueOrDefault(uuid, "");

    /// <summary>Whoever has the player's key can no longer use it.</summary>
    public void Forget(string uuid) => _keys.Remove(uuid);

    public string MakeKey(string uuid) => _keys[uuid] = Convert.ToBase64String(RandomNumberGenerator.GetBytes(32));

    protected override void Welcome(LinkSession session, JsonObject answer) => answer["token_key"] = MakeKey(session.Uuid);
}
