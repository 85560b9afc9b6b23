// Components that say everything by being there.

/// <summary>The quest that the player is on.</summary>
public class ActiveQuestItemComponent : ItemComponent;

/// <summary>It can stand in the player's home.</summary>
public class PlaceableItemComponent : ItemComponent;

/// <summary>One of the looks that a player begins with, not a saved one.</summary>
public class PrimaryLookItemComponent : ItemComponent;

/// <summary>The player has not seen it yet.</summary>
public class UnreadItemComponent : ItemComponent;

/// <summary>How far groups have come in a place; the server keeps the details to itself.</summary>
public class SocialExpanseGroupLinearObjectsProgressItemComponent : ItemComponent;
