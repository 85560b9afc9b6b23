namespace Tamsel.Server;

/// <summary>A chat, with the players who take part in it.</summary>
/// <param name="Type">One of <see cref="ConversationTypes"/>.</param>
/// <param name="Messages">The newest messages, the oldest of them first. Those of private conversations are in the store instead.</param>
internal sealed record Conversation(string Id, string Title, string Type, List<string> Participants, List<ChatMessage> Messages);
