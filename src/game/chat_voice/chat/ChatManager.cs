/// <summary>Conversations.</summary>
public partial class ChatManager : SingletonManagerBase<ChatManager>;
