namespace MimicJava;

public static class JavaExtensions
{
    /// <summary>Shuffles a list in place. It runs forwards, unlike Java's own shuffle, and draws once for each item.</summary>
    public static void JavaShuffle<T>(this IList<T> list, JavaRandom random)
    {
        for (int i = 0; i < list.Count; i++)
        {
            int j = i + random.NextInt(list.Count - i);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    /// <summary>The hash that Java gives to a text. It is the same on all machines.</summary>
    public static int JavaHashCode(this string text)
    {
        int hash = 0;
        foreach (char unit in text)
            hash = unchecked(31 * hash + unit);
        return hash;
    }
}
