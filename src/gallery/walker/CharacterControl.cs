/*
 * Gathers key presses each frame and turns them into one move of the figure per physics step. The
 * camera state, or the next one during a transition, decides whether the move follows the figure's
 * own axes or the camera's.
 */
namespace Ardmoth;

/// <summary>Moves the <see cref="Character"/> of its object with the keyboard, seen from the camera system's present state.</summary>
public class CharacterControl : BehaviourBase
{
    private const float WalkingShare = 0.5f;

    private Character _character = null!;
    private bool _jump;

    protected override void OnStart() => _character = Get<Character>()!;

    // A press between two physics steps must not get lost.
    protected override void OnUpdate() => _jump |= Keyboard.WasPressed(Key.Space);

    protected override void OnFixedUpdate()
    {
        if (CameraSystem.Instance.OrNull() is not { } system || system.CurrentCamera.OrNull() is not { } camera
            || system.CurrentCameraStateDefinition.OrNull() is not { } definition)
        {
            return;
        }
        // The keys follow the new view as soon as a transition starts; a next state without a
        // camera keeps the current one.
        if (system.SystemStatus == CameraSystem.CameraSystemStatus.Transitioning && system.NextCameraStateDefinition.OrNull() is { } next)
            (camera, definition) = (next.Camera.OrNull() ?? camera, next);
        float across = Axis(Key.D, Key.RightArrow) - Axis(Key.A, Key.LeftArrow);
        float ahead = Axis(Key.W, Key.UpArrow) - Axis(Key.S, Key.DownArrow);
        // Diagonal walking gives a length of about 0.71; running gives 1.41, which the character
        // shortens to 1.
        float pace = Keyboard.IsHeld(Key.LeftShift) ? 2 * WalkingShare : WalkingShare;
        bool crouch = Keyboard.IsHeld(Key.C);
        if (definition.State?.StateType == CameraSystem.CameraStateEnum.FirstPerson)
            _character.MoveFirstPerson(Vector3.UnitZ * (ahead * pace), crouch, _jump);
        else
        {
            // Without flattening, a camera that looks down would shorten the forward move.
            var forward = (camera.Transform.Forward with { Y = 0 }).Normalized();
            _character.MoveThirdPerson((forward * ahead + camera.Transform.Right * across) * pace, crouch, _jump);
        }
        // Cleared even if no jump began, so a press in mid-air isn't saved for landing.
        _jump = false;
        system.SetUserDefinedFlagValue("PlayerInput_Crouch", crouch);
        system.SetUserDefinedFlagValue("PlayerInput_Use", Keyboard.IsHeld(Key.E));
    }

    private static float Axis(Key key, Key other) => Keyboard.IsHeld(key) || Keyboard.IsHeld(other) ? 1 : 0;
}
