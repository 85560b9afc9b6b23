/// <summary>
/// Marks body parts and houses that players must buy, find or win. Everybody has the others. The mark stays while no shop sells the thing, and the
/// authoring tool copies it.
/// </summary>
[ChartComponent("Earned")]
public class EarnedDefComponent : DefComponent;
