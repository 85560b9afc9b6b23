/// <summary>An interactable that only one player can use at a time.</summary>
public class LockingInteractable : Interactable;

/// <summary>A place where players find ingredients. The maps mark it.</summary>
public class HarvestPoint : LockingInteractable;
