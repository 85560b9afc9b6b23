using System.Text.Json.Nodes;
using Services.Chat;

namespace Tamsel.ChatVoice.Tests;

/// <summary>The player on the island, and other players who use the chat.</summary>
public abstract class ChatTest : WorldTest
{
    private readonly List<Talker> _talkers = [];

    protected static ChatManager Chat => ChatManager.instance!;
    protected static string Me => UserManager.Me!.UUID;

    /// <summary>Another player's connection to the chat service.</summary>
    protected sealed class Talker
    {
        private readonly PersistentServiceClient _link = new(false, isSecured: true) { extraRoot = NetworkManager.Environment!.ExtraRoot };

        public Talker(string uuid, string token)
        {
            Uuid = uuid;
            _link.onMessageReceived += text => Heard.Add((JsonObject)JsonNode.Parse(text)!);
            _link.onConnection += (_, _) => Send(new { cmd = "sessions.start", uuid, auth_token = token });
            _link.Connect(NetworkManager.Environment!.chatHost, NetworkManager.Environment.chatPort);
        }

        public string Uuid { get; }
        public List<JsonObject> Heard { get; } = [];

        public void Send(object request) => _link.SendString(System.Text.Json.JsonSerializer.Serialize(request));
        public void Say(string message, string conversationId) => Send(new { cmd = "chat.postMessage", message, conversationId });

        /// <summary>The last message from the server with this command, or null.</summary>
        public JsonObject? Last(string eventId)
        {
            _link.ProcessEventQueue();
            return Heard.FindLast(heard => (string?)heard["eventId"] == eventId);
        }

        public void End() => _link.Disconnect();
    }

    protected Talker Talk(string email = SeedAccounts.Friend)
    {
        var (_, account) = Authenticate(email, PasswordOf(email));
        var talker = new Talker((string)account["uuid"]!, (string)account["auth_token"]!);
        _talkers.Add(talker);
        Until(() => talker.Last("sessions.start") is not null);
        Assert.True((bool)talker.Last("sessions.start")!["success"]!);
        return talker;
    }

    /// <summary>Takes the player to the island and waits until the room's conversation is loaded.</summary>
    protected ChatConversationData ArriveInTalk()
    {
        Arrive();
        Until(() => Chat.RoomConversation is not null);
        return Chat.RoomConversation!;
    }

    protected ChatConversationData Open(Talker other)
    {
        UI_Window_Chat.OpenConversation(other.Uuid).FireAndForget();
        Until(() => Chat.ConversationBeingRead is not null, what: "the conversation");
        return Chat.ConversationBeingRead!;
    }

    /// <summary>Lets another player begin a private conversation, and returns its id. This player hears of it with the first message.</summary>
    protected string BeginTalk(Talker other)
    {
        other.Send(new { cmd = "conversations.create", title = "", participants = new[] { Me }, conversationType = "private" });
        Until(() => other.Last("conversations.create") is not null);
        return (string)other.Last("conversations.create")!["conversationId"]!;
    }

    protected static string Shown(ChatEntry? entry) => Markup.Strip(entry?.DisplayData.DisplayMessage ?? "");

    public override void Dispose()
    {
        _talkers.ForEach(talker => talker.End());
        base.Dispose();
    }
}
