/// <summary>Not built yet: will keep the gifts that the player has not opened.</summary>
public class GiftManager : SingletonManagerBase<GiftManager>;
