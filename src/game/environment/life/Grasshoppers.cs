/// <summary>Small animals on the ground that hop away when the player comes near.</summary>
public class Grasshoppers : ManagedBehaviour
{
    /// <summary>How often a place on the ground is looked for before the animal stays away.</summary>
    private const int MostTries = 40;

    private class AgentInfo
    {
        public WalkAgent agent;
        public Vector3 position;
        public Quaternion rotation;
    }

    [Authored] private SceneObject _model;
    [Authored] private float _scale = 0.3f;
    [Authored] private int _amount = 1;

    /// <summary>Each animal moves with the settings of this agent.</summary>
    [Authored] private WalkAgent _agent;
    [Authored] private float _spawnRadius = 1;
    /// <summary>
    /// How far the animal may flee. How near the player must come for that is _runAwayDistance.
    /// </summary>
    [Authored] private float _runAwayRadius = 10;
    [Authored] private float _runAwayDistance = 1;
    private readonly List<AgentInfo> _agentInfos = [];

    protected override void MStart()
    {
        base.MStart();
        for (int i = 0; i < _amount; i++)
        {
            // One failed search ends the spawning for the remaining animals too. Those already
            // made stay.
            if (!FindSpawnPoint(out var place))
            {
                Dbg.LogError($"{SceneObject.Path}: there is no land within {_spawnRadius} m, so no animals live here", this);
                return;
            }
            var turn = Rotations.FromAngles(0, 360 * Rng.Value, 0);
            var animal = _model.Copy(place, turn, SceneObject);
            animal.Transform.LocalScale = new Vector3(_scale);
            // Each animal gets its own copy of the agent, switched on here whatever the state of
            // the template.
            var agent = CoreSharedUtils.AddComponentCopy(animal, _agent)!;
            agent.Enabled = true;
            _agentInfos.Add(new AgentInfo { agent = agent, position = place, rotation = turn });
        }
    }

    private bool FindSpawnPoint(out Vector3 place)
    {
        for (int i = 0; i < MostTries; i++)
        {
            // The start is a random point in a sphere around this object. A ray of twice the
            // radius gets from its top to its bottom.
            var from = Transform.Position + Rng.InUnitSphere() * _spawnRadius;
            // The first thing hit must be terrain. If something else lies above it, this try fails
            // and another point is drawn.
            if (Physics.Cast(new Ray(from, -Vector3.UnitY), out var hit, 2 * _spawnRadius, LayerMask.All, TriggerRule.Ignore)
                && SurfaceProbe.TerrainOf(hit.Collider).Exists())
            {
                place = hit.Point;
                return true;
            }
        }
        place = default;
        return false;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (Avatar_Local.instance.OrNull() is not { } player)
            return;
        var danger = player.Transform.Position;
        foreach (var info in _agentInfos)
        {
            var agent = info.agent;
            // An animal still on its way, or whose agent is waiting, keeps its goal. Otherwise a
            // near player would give it a new one each frame. Distances are compared squared,
            // which saves a root.
            if (!agent.Exists() || agent.IsWaiting || agent.Remaining > agent.StoppingDistance
                || Vector3.DistanceSquared(agent.Transform.Position, danger) >= _runAwayDistance * _runAwayDistance)
                continue;
            // At the animal's own height: the search for ground far below would take long.
            var away = Rng.InUnitSphere() with { Y = 0 } * _runAwayRadius;
            // The direction is random, not away from the player. If no walkable place is found,
            // the animal stays and tries another direction in the next frame while the player is
            // near.
            if (Walkways.Nearest(agent.Transform.Position + away, _runAwayRadius, out Vector3 refuge))
                agent.Destination = refuge;
        }
    }
}
