/// <summary>Gifts that wait for the player.</summary>
public partial class GiftManager : SingletonManagerBase<GiftManager>;
