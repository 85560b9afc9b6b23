using System.Globalization;
using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>A round area of a level. Its object decides whether it is closed.</summary>
/// <param name="KeptOut">Whom the area keeps out, as scenes number it.</param>
internal sealed record ExclusiveArea(string Uuid, Vector3 Position, float Radius, string KeptOut)
{
    private const string Type = "6";

    internal static List<ExclusiveArea> AllOf(IEnumerable<CompileNetworkObjectInfo> things) =>
        [.. things.Where(static thing => thing.type == Type).Select(static thing => new ExclusiveArea(
            thing.uuid, thing.position, float.Parse(thing.radius ?? "0", CultureInfo.InvariantCulture), thing.subType))];
}
