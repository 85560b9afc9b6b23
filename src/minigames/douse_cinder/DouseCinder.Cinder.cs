public partial class DouseCinder
{
    /// <summary>The burning cinder. When drops hit it, its fire gets smaller, it smokes, and at last it goes out.</summary>
    public class Cinder : BehaviourBase
    {
        private static readonly Vector3 _fxSmallScale = new(0.25f);
        private static readonly Color _deadColor = new(0.5f, 0.5f, 0.5f);

        private bool _showingSmoke;

        /// <summary>
        /// Must be set before OnCreate runs, which reads the hit points and the sizes of the
        /// effects from it.
        /// </summary>
        [Runtime] public DouseCinder Game = null!;
        [Runtime] public float Hps, StartHps;

        public Picture image { get; private set; } = null!;
        public Vector3 StartScaleFireFX { get; private set; }
        public Vector3 StartScaleSmokeFX { get; private set; }

        protected override void OnCreate()
        {
            image = Get<Picture>()!;
            Hps = StartHps = Game.cinderHPS;
            StartScaleFireFX = Game.cinderFireFX.Transform.LocalScale;
            StartScaleSmokeFX = Game.cinderSmokeFX.Transform.LocalScale;
        }

        /// <summary>
        /// Each new contact counts as one hit, whatever touches the cinder. Hits outside of play
        /// change nothing.
        /// </summary>
        protected override void OnCollisionEnter(Collision collision)
        {
            if (Game.QuickGamesState != EQuickGamesState.PLAYING)
                return;
            Hps -= Game.rainDamage;
            // The share of hit points left drives all the looks. With 10 points and a damage of 1,
            // four hits leave 0.6, and a fire of size 1 shrinks to 0.25 + 0.75 * 0.6 = 0.7. The
            // clamp keeps a last hit below zero from going past the end colour and size.
            float left = Maths.Clamp01(Hps / StartHps);
            Game.cinderFireFX.Transform.LocalScale = Vector3.Lerp(_fxSmallScale, StartScaleFireFX, left);
            image.Color = Color.Lerp(_deadColor, Color.White, left);
            // The hit that brings the points to half or less only turns the smoke on, at its small
            // size. It grows from the next hit on.
            if (_showingSmoke)
                Game.cinderSmokeFX.Transform.LocalScale = Vector3.Lerp(StartScaleFireFX, _fxSmallScale, left);
            else if (Hps <= StartHps / 2)
            {
                _showingSmoke = true;
                Game.cinderSmokeFX.Transform.LocalScale = _fxSmallScale;
                Game.cinderSmokeFX.SetActive(true);
            }
            if (Hps <= 0)
                GoOut();
        }

        private void GoOut()
        {
            Game.CinderOut();
            // Without its collider the cinder takes no more hits, so it goes out only once.
            Get<Collider>()!.Enabled = false;
            Game.cinderSmokeFX.Transform.LocalScale = StartScaleSmokeFX;
            // The hits alone shrink the fire no further than the small size, so it has to be
            // turned off here.
            Game.cinderFireFX.SetActive(false);
            Game._face.Sprite = Game._calmFace;
        }

        /// <summary>Lets the cinder burn as at the start.</summary>
        public void Rekindle()
        {
            Game.cinderFireFX.Transform.LocalScale = StartScaleFireFX;
            Game.cinderSmokeFX.SetActive(false);
        }
    }
}
