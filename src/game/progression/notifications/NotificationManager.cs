/// <summary>What the player is told in passing.</summary>
public partial class NotificationManager : SingletonManagerBase<NotificationManager>;
