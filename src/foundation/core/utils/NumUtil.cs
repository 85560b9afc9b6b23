public static class NumUtil
{
    public static string ToHex(long n) => n.ToString("X");

    /// <summary>With or without "0x" before it.</summary>
    public static long FromHex(string text) => Convert.ToInt64(text, 16);
}
