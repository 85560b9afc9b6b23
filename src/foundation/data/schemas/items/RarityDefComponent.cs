/// <summary>
/// Gives a def one of five rarity grades, Common by default.
/// </summary>
public enum Rarity { Common = 0, Uncommon = 1, Rare = 2, Epic = 3, Legendary = 4 }

[ChartComponent("Rarity")]
public class RarityDefComponent : DefComponent
{
    [ChartEnum] public Rarity rarity;
}
