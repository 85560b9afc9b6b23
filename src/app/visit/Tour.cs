using System.Reflection;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>The scripted player's steps for one feature. Every class derived from this is found and played.</summary>
internal abstract class Tour
{
    /// <summary>The folder with the local server's settings and data.</summary>
    internal static string ServerFolder { get; set; } = "";

    internal static JoinedServer? Server { get; set; }

    /// <summary>True if no other tour is played, so that this one can take its time.</summary>
    internal static bool IsAlone { get; set; }

    /// <summary>Tours with lower numbers come first. Each begins and ends in the world, with no window open.</summary>
    internal abstract int Order { get; }

    /// <summary>Tours that go on to another day come after all others, whatever their order.</summary>
    internal virtual bool GoesToAnotherDay => false;

    internal abstract IEnumerable<Step> Steps();

    internal static IEnumerable<Tour> All => Assembly.GetExecutingAssembly().GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(Tour)))
        .Select(static type => (Tour)Activator.CreateInstance(type)!)
        .OrderBy(static tour => tour.Order);
}
