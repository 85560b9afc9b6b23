namespace Tamsel.Server;

// Parts of "world.json"; see WorldFacts.

/// <summary>A home that players can have.</summary>
/// <param name="Name">The name of its definition.</param>
/// <param name="House">The definition of its house. Everybody has those that cost nothing and needn't be earned.</param>
/// <param name="Land">The definition of the island on which it stands.</param>
/// <param name="Look">The definition of the items that keep its looks.</param>
/// <param name="Rooms">What each room costs, as a definition with a price. The first room is always there.</param>
/// <param name="Enlargements">What it costs to enlarge each room, as a definition with a price.</param>
internal sealed record HomeFacts(string Name, string House, string Land, string Look, List<string> Rooms, List<string> Enlargements);

/// <summary>Something that players can place in their homes.</summary>
/// <param name="Name">The name of its definition.</param>
/// <param name="IsCovering">It covers the walls, the floor or the ceiling of a room.</param>
/// <param name="Category">Of coverings, each room has only one of a category.</param>
/// <param name="Hangs">It hangs on a wall.</param>
/// <param name="Place">Where the thing is in the first room of new homes. Null if new homes don't have it.</param>
internal sealed record FurnitureFacts(string Name, bool IsCovering, int Category, bool Hangs, Spot? Place);
