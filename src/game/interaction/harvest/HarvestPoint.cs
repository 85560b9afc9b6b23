/// <summary>Something that only one player at a time acts on.</summary>
public class LockingInteractable : Interactable;

/// <summary>A place where ingredients are found; maps mark it.</summary>
public class HarvestPoint : LockingInteractable;
