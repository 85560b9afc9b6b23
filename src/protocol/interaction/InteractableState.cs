/// <summary>
/// Tells how an interaction leaves an object; WorldObjectActionFinishMessage sends these numbers,
/// so they must stay fixed, and Active must stay 0 because its reader leaves that default for
/// objects that can't be used up.
/// </summary>
public enum InteractableState { Active = 0, Inactive = 1, Snooze = 2 }
