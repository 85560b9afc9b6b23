/*
 * Supplies the effect's Collect override, which throws NotImplementedException whenever it is
 * called.
 */
namespace Tamsel.Engine;

public sealed partial class ParticleEffect
{
    internal override void Collect(DrawList list) => throw new NotImplementedException();
}
