using System.Reflection;

namespace Tamsel.App;

/// <summary>What the scripted player does with one feature. A class is all it takes: it is found by itself.</summary>
internal abstract class Tour
{
    /// <summary>Where the local server keeps its settings and data.</summary>
    internal static string ServerFolder { get; set; } = "";

    /// <summary>Lower ones come first. Each begins and ends in the world, with nothing open.</summary>
    internal abstract int Order { get; }

    internal abstract IEnumerable<Step> Steps();

    internal static IEnumerable<Tour> All => Assembly.GetExecutingAssembly().GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(Tour)))
        .Select(static type => (Tour)Activator.CreateInstance(type)!)
        .OrderBy(static tour => tour.Order);
}
