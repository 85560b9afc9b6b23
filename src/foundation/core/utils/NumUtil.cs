/// <summary>Converts hexadecimal numbers.</summary>
public static class NumUtil
{
    [NotYetUsed("For tools that show hexadecimal numbers.")]
    public static string ToHex(long n) => n.ToString("X");

    /// <summary>Reads a hexadecimal number, with or without "0x" before it.</summary>
    [NotYetUsed("Belongs to CellReader.LoadLong.")]
    public static long FromHex(string text) => Convert.ToInt64(text, 16);
}
