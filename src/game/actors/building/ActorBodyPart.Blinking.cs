// Makes the eyes blink and look in the direction of the animation.
public partial class ActorBodyPart
{
    private const string EyesJoint = "eyes";
    private const float BlinkSeconds = 0.16f;

    private static readonly int _eyePlace = Names.Id("_EyePlace");
    private static readonly int _eyePose = Names.Id("_EyePose");

    private Transform? _eyes;
    private float _untilBlink;
    private Vector4 _shownPose;

    /// <summary>Tells the shader where the eyes are on the texture.</summary>
    private void PlaceEyes()
    {
        _eyes = null;
        _untilBlink = Rng.Range(1f, 5);
        _shownPose = new Vector4(0, 0, 1, 0);
        if (EyeDecalEntries is not [var eye, ..])
            return;
        var place = new Vector4(eye.position.xFloat, eye.position.yFloat, eye.Scale, 1);
        foreach (var material in instanceMaterials)
        {
            material.SetVector(_eyePlace, place);
            material.SetVector(_eyePose, _shownPose);
        }
    }

    public void MUpdate(float seconds)
    {
        if (_eyeDecalsInstantiated.Count == 0)
            return;
        _untilBlink -= seconds;
        if (_untilBlink < -BlinkSeconds || parentActorBase.HoldsStill)
            _untilBlink = Rng.Value < 0.2f ? 0.1f : Rng.Range(1.8f, 6);
        // A blink that has begun must end, even if nobody sees it. The model for distant creatures shows the same eyes.
        if (!instanceRenderer.Exists() || (!instanceRenderer.IsSeen && _shownPose.Z == 1))
            return;
        float open = _untilBlink > 0 ? 1 : MathF.Abs(_untilBlink / BlinkSeconds * 2 + 1);

        // The height of the eyes' joint closes them, and its rotation moves the pupils.
        if (!_eyes.Exists())
            _eyes = parentActorBase.GetSkeletonJointTransform(EyesJoint);
        var pose = new Vector4(0, 0, open, 0);
        if (_eyes.Exists())
        {
            var ahead = Vector3.Transform(Vector3.UnitZ, _eyes.LocalRotation);
            pose = new Vector4(-ahead.X, ahead.Y, open * Math.Clamp(_eyes.LocalScale.Y, 0, 1.2f), 0);
        }
        if (pose == _shownPose)
            return;
        _shownPose = pose;
        foreach (var material in instanceMaterials)
            material.SetVector(_eyePose, pose);
    }
}
