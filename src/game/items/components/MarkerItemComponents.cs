// Components without data. They mark an item by being there.

/// <summary>Marks the quest that the player is doing.</summary>
public class ActiveQuestItemComponent : ItemComponent;

/// <summary>Marks items that the player can put up at home.</summary>
public class PlaceableItemComponent : ItemComponent;

/// <summary>Marks the look that a creature uses. Saved looks don't have this component.</summary>
public class PrimaryLookItemComponent : ItemComponent;

/// <summary>Marks items at which the player has not looked yet.</summary>
public class UnreadItemComponent : ItemComponent;

/// <summary>Marks the progress of groups in a place. Only the server knows the details.</summary>
public class SocialExpanseGroupLinearObjectsProgressItemComponent : ItemComponent;
