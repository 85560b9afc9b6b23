using System.Numerics;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Scripted players who live in a room and walk their rounds, so that nobody is ever alone.</summary>
[ServerPart]
internal sealed class Residents(WorldFacts facts)
{
    private static readonly (string Name, string Look)[] _people = [("Bramble", "40480"), ("Pebble", "40481"), ("Juniper", "40482")];

    internal void MoveInto(Room room)
    {
        for (int i = 0; i < Math.Min(_people.Length, room.Level.Walks.Count); i++)
        {
            if (room.Level.Walks[i].Count > 1)
                room.Residents.Add(new Resident(i + 1, _people[i].Name, facts.Look(_people[i].Look), room.Level.Walks[i]));
        }
    }
}

/// <summary>Walks from point to point, rests now and then, and does something friendly.</summary>
internal sealed class Resident(int number, string name, JsonObject look, List<Vector3> round) : IInhabitant
{
    private const float Speed = 2.5f;
    private static readonly int[] _gestures = [1, 90, 100, 140, 150];

    private int _next = 1;
    private float _rest;
    private Spot _place = new(round[0], Quaternion.Identity);

    public string ObjectId { get; } = $"resident{number}";

    /// <summary>Clients ask for the name of every owner; this one has no account.</summary>
    public string Uuid { get; } = $"00000000-0000-4000-8000-{number:D12}";

    public XtWriter Describe() => Player.Describe(ObjectId, Uuid, _place, look, name);

    /// <summary>Where it goes within the next seconds; none while it rests.</summary>
    internal Move? Go(float seconds)
    {
        if (_rest > 0)
        {
            _rest -= seconds;
            return null;
        }
        var way = round[_next] - _place.Position;
        float left = way.Length(), step = Speed * seconds;
        if (left <= step)
        {
            _place = _place with { Position = round[_next] };
            _next = (_next + 1) % round.Count;
            if (Random.Shared.Next(3) > 0)
                return new Move(Move.Walk, _place, Vector3.Zero, Speed, 0);
            _rest = 2 + 4 * Random.Shared.NextSingle();
            return new Move(Move.WithAction, _place, Vector3.Zero, 0, _gestures[Random.Shared.Next(_gestures.Length)]);
        }
        var heading = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
        _place = new Spot(_place.Position + way / left * step, heading);
        return new Move(Move.Walk, _place, Vector3.Zero, Speed, 0);
    }
}

/// <summary>Keeps the residents going.</summary>
[ServerPart]
internal sealed class ResidentClock(Turns turns, Rooms rooms, Moves moves, TimeProvider time, ILogger<ResidentClock> log) : IDisposable
{
    private const float Step = 0.2f;

    private readonly Ticker _ticker = new(turns, time, log, TimeSpan.FromSeconds(Step), () =>
    {
        foreach (var room in rooms.All)
        {
            foreach (var resident in room.Residents.OfType<Resident>())
            {
                if (resident.Go(Step) is { } move)
                    moves.Tell(room, resident, move);
            }
        }
    });

    public void Dispose() => _ticker.Dispose();
}
