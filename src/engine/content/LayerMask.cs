/*
 * Keeps one bit per layer index and turns names into bits through the table in Layers, so a layer
 * must be defined there before text that names it is parsed.
 */
namespace Tamsel.Engine;

/// <summary>A set of layers. Content writes their names, as in "Default Actor", "all" or "all -Water".</summary>
[Authored]
public readonly record struct LayerMask([field: Authored] int Bits) : ITextForm<LayerMask>
{
    public static string Spelling => "a set of layers, such as Default Actor, or all, or all -Water";

    public static LayerMask All => new(-1);
    public static LayerMask None => default;

    public static bool TryParse(string text, out LayerMask value)
    {
        value = default;
        foreach (string word in text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries))
        {
            if (word is "all" or "none")
            {
                // Replaces what earlier words gave, so "all -Water" leaves Water out, but "-Water
                // all" includes it.
                value = word == "all" ? All : None;
                continue;
            }
            int layer = Layers.Index(word.TrimStart('-'));
            if (layer < 0)
                return false;
            value = word[0] == '-' ? value & ~(1 << layer) : value | 1 << layer;
        }
        return true;
    }

    /// <summary>
    /// The index wraps at 32, so 33 tests bit 1.
    /// </summary>
    public bool Has(int layer) => (Bits >> (layer & 31) & 1) != 0;

    public static LayerMask operator |(LayerMask a, LayerMask b) => new(a.Bits | b.Bits);
    public static LayerMask operator &(LayerMask a, LayerMask b) => new(a.Bits & b.Bits);
    public static LayerMask operator ~(LayerMask a) => new(~a.Bits);

    /// <summary>
    /// The number is taken as bits, not as a layer index: 3 means layers 0 and 1.
    /// </summary>
    public static implicit operator LayerMask(int bits) => new(bits);
    public static implicit operator int(LayerMask mask) => mask.Bits;
}
