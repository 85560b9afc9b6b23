using System.Reflection;

namespace Tamsel.Benchmarks;

/// <summary>Measures what must be fast. Each time is compared with a reference measured in the same run, because machines differ.</summary>
internal static class Program
{
    private static int Main(string[] arguments)
    {
        string wanted = string.Join(' ', arguments);
        var rows = Assembly.GetExecutingAssembly().GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Row)) && !type.IsAbstract)
            .Select(type => (Row)Activator.CreateInstance(type)!)
            .Where(row => row.What.Contains(wanted, StringComparison.OrdinalIgnoreCase))
            .OrderBy(row => row.What, StringComparer.Ordinal)
            .ToArray();
        if (rows.Length == 0)
        {
            Console.Error.WriteLine($"No row has \"{wanted}\" in its name.");
            return 2;
        }

        // Content finds classes by name, and only in assemblies that are loaded.
        Assembly.Load("Tamsel.Minigames");
        // Lands are measured without the game's managers, and many things in them complain about that.
        Directory.CreateDirectory("build");
        using var log = TextWriter.Synchronized(new StreamWriter("build/benchmarks.log") { AutoFlush = true });
        Log.Written += line => log.WriteLine(line.Stack ?? line.Text);

        // Only work of the program's own thread is measured. Without this, a machine without graphics hardware would draw with the
        // same processor and measure mostly that.
        NativeVariable.Set("GALLIUM_NOOP", "1");

        Console.WriteLine($"{"what",-50} {"against",-42} {"aim",8} {"result",8}");
        int missed = 0;
        foreach (var row in rows)
        {
            GameLoop.Start(new LoopOptions { Headless = row.Headless, Offscreen = !row.Headless });
            (double result, string details) = (double.NaN, "");
            try
            {
                (result, details) = row.Measure();
            }
            catch (InvalidOperationException problem)
            {
                details = "not measured: " + problem.Message;
            }
            GameLoop.Stop();
            bool kept = result <= row.Aim;
            missed += kept ? 0 : 1;
            Console.WriteLine($"{row.What,-50} {row.Against,-42} {row.Aim,8:0.###} {result,8:0.###}  {(kept ? "kept" : "MISSED")}  {details}");
        }
        return missed == 0 ? 0 : 1;
    }
}
