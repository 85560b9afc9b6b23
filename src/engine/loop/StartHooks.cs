/*
 * Looks up the marked methods in the type registry and calls those whose attribute names the given
 * moment, logging exceptions so that later methods still run.
 */
using System.Reflection;

namespace Tamsel.Engine;

/// <summary>Runs the static methods that are marked <see cref="AtStartAttribute"/>.</summary>
internal static class StartHooks
{
    internal static void Run(StartMoment moment)
    {
        foreach (var method in TypeRegistry.MarkedMethods<AtStartAttribute>())
        {
            if (method.GetCustomAttribute<AtStartAttribute>()!.Moment != moment)
                continue;
            try
            {
                // Only a static method without parameters or result fits Action; for another
                // signature this throws, and the error is logged.
                method.CreateDelegate<Action>()();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
