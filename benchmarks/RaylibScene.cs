/*
 * Draws a fixed list of boxes with Raylib on a thread of its own while the caller waits for each
 * frame. The constructor returns once the window, meshes and materials exist. Draw queues one
 * request and waits for one release of the semaphore; Close ends the queue, so the loop finishes
 * and the window closes. Each wait needs its own release, so calls must not overlap, and Close
 * comes last.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;

namespace Tamsel.Benchmarks;

/// <summary>
/// The reference for drawing: Raylib draws the same objects one by one. It runs in its own thread, because a thread can have only one graphics
/// context.
/// </summary>
internal sealed class RaylibScene
{
    private readonly BlockingCollection<bool> _asked = [];
    private readonly SemaphoreSlim _done = new(0);
    private readonly (Vector3 Size, int Material, Matrix4x4 Place, int Mesh)[] _things;

    internal RaylibScene((Vector3, int, Matrix4x4, int)[] things)
    {
        _things = things;
        // Must come before the thread starts, because opening the window there needs a display.
        VirtualScreen.StartIfNeeded();
        new Thread(Live) { IsBackground = true, Name = "Raylib" }.Start();
        _done.Wait();
    }

    internal void Draw()
    {
        _asked.Add(true);
        _done.Wait();
    }

    internal void Close()
    {
        _asked.CompleteAdding();
        _done.Wait();
    }

    private unsafe void Live()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.SetConfigFlags(ConfigFlags.HiddenWindow);
        Raylib.InitWindow(1280, 720, "reference");
        // Mesh numbers are used as indices, so the highest one sets the length. The list must not
        // be empty.
        var meshes = new Raylib_cs.Mesh[_things.Max(thing => thing.Mesh) + 1];
        foreach (var (size, _, _, mesh) in _things)
        {
            // The first thing with a mesh number decides the cube's size; later ones with that
            // number share it.
            if (meshes[mesh].VertexCount == 0)
                meshes[mesh] = Raylib.GenMeshCube(size.X, size.Y, size.Z);
        }
        var materials = new Raylib_cs.Material[_things.Max(thing => thing.Material) + 1];
        for (int i = 0; i < materials.Length; i++)
        {
            materials[i] = Raylib.LoadMaterialDefault();
            materials[i].Maps[(int)MaterialMapIndex.Albedo].Color = new Raylib_cs.Color(30 * i, 255 - 30 * i, 128, 255);
        }
        // Raylib expects transposed matrices.
        var places = Array.ConvertAll(_things, thing => Matrix4x4.Transpose(thing.Place));
        var camera = new Camera3D(new Vector3(0, 0, -60), Vector3.Zero, Vector3.UnitY, 60, CameraProjection.Perspective);
        _done.Release();

        foreach (bool _ in _asked.GetConsumingEnumerable())
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Raylib_cs.Color.Black);
            Raylib.BeginMode3D(camera);
            for (int i = 0; i < _things.Length; i++)
                Raylib.DrawMesh(meshes[_things[i].Mesh], materials[_things[i].Material], places[i]);
            Raylib.EndMode3D();
            Raylib.EndDrawing();
            _done.Release();
        }
        Raylib.CloseWindow();
        _done.Release();
    }
}
