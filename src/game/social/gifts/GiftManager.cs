/// <summary>Gifts that wait for the player.</summary>
public class GiftManager : SingletonManagerBase<GiftManager>;
