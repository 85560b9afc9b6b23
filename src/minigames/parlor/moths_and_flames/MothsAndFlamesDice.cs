/// <summary>A die with moths and flames. The dealer catches it with the cup, and it lights up when it has helped the player to win.</summary>
public class MothsAndFlamesDice : ParlorDie
{
    [Authored] private float _revealMoveTime = 0.25f;

    /// <summary>Shown on a die that belongs to a won bet.</summary>
    [Authored] private SceneObject _diceGlowBlueFX;
    [Authored] private SceneObject _diceGlowOrangeFX;

    /// <summary>Smoke over a die that has spoiled the bet.</summary>
    [Authored] private SceneObject _diceSnuffsOutFX;

    /// <summary>What the die leaves behind while it is in the air.</summary>
    [Authored] private ParticleEffect _diceTrailFX;

    /// <summary>Dust that flies up when the cup comes down over the die.</summary>
    [Authored] private ParticleEffect _diceHitFX;

    /// <summary>
    /// The die with pictures on all sides, and how it lies on the table. Then only its upper side shows one, because that is the side that counts.
    /// </summary>
    [Authored] private SceneObject _thrownLook;
    [Authored] private SceneObject _mothLook;
    [Authored] private SceneObject _flameLook;

    private bool _isCaught;

    public void Init(int inIndex)
    {
        diceIndex = inIndex;
        initialPosition = placedPosition = Transform.Position;
        Rest();
    }

    /// <summary>Puts out all lights.</summary>
    public void Rest()
    {
        foreach (var effect in (SceneObject[])[_diceGlowBlueFX, _diceGlowOrangeFX, _diceSnuffsOutFX])
            effect.SetActive(false);
    }

    public IEnumerator StartShake()
    {
        Rest();
        ShowThrown(true);
        _isCaught = false;
        _diceTrailFX.Emits = true;
        yield return SpinInTheAir(() => !_isCaught);
        _diceTrailFX.Emits = false;
        _thrownLook.SetActive(false);
    }

    /// <summary>The cup has come down with the die.</summary>
    public void Land(Vector3 cup)
    {
        Transform.Position = cup;
        _diceHitFX.Play();
    }

    private void ShowThrown(bool isThrown)
    {
        bool isMoth = MothsAndFlamesRules.IsMoth(diceNumberValue);
        _thrownLook.SetActive(isThrown);
        _mothLook.SetActive(!isThrown && isMoth);
        _flameLook.SetActive(!isThrown && !isMoth);
    }

    /// <summary>The cup has the die. A die that is still rising follows at once.</summary>
    public void Catch() => _isCaught = true;

    /// <summary>Slides out from under the cup, with the side up that the server has thrown.</summary>
    public IEnumerator MoveToReveal()
    {
        TurnTo(desiredNumberValue);
        ShowThrown(false);
        float r = _initialPositionRandomnes;
        var (from, to) = (Transform.Position with { Y = initialPosition.Y }, initialPosition + new Vector3(Rng.Range(-r, r), 0, Rng.Range(-r, r)));
        for (float time = 0; time < _revealMoveTime; time += Clock.DeltaTime)
        {
            Transform.Position = Maths.Lerp(from, to, time / _revealMoveTime);
            yield return null;
        }
        Transform.Position = placedPosition = to;
    }

    /// <summary>Lights up if the die has helped to win, or goes out if it has spoiled the bet.</summary>
    public void ShowResults(bool inResultsWin, bool inFlamesSelected)
    {
        bool isMoth = MothsAndFlamesRules.IsMoth(diceNumberValue);
        if (inResultsWin != (isMoth == inFlamesSelected))
            (!inResultsWin ? _diceSnuffsOutFX : isMoth ? _diceGlowBlueFX : _diceGlowOrangeFX).SetActive(true);
    }

    public void Unload()
    {
        Rest();
        ShowThrown(true);
        (_isCaught, _diceTrailFX.Emits) = (true, false);
        PutBack();
    }
}
