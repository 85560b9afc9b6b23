public partial class RunesUI
{
    /// <summary>What the screen shows about one element.</summary>
    [Authored]
    public class RuneTypeGroupUI
    {
        /// <summary>
        /// Sent with each gain, whatever its size: a gain of 1 and a gain of 20 both emit 15
        /// particles.
        /// </summary>
        private const int ParticlesPerScore = 15;

        public Color color;
        public Color bgColor;

        /// <summary>Where the icons of scoring runes fly.</summary>
        public Transform scoreAnimateTo;
        public KxImage rewardBurstImage;

        /// <summary>These two change places: one shows the next prize, the other one grows in after it.</summary>
        public TexturePicture prizeIconImage1;
        public TexturePicture prizeIconImage2;
        public KxImage progressFillbarImage;
        public KxImage progressBackgroundImage;
        public KxTextLabel progressText;
        public KxTextLabel levelText;
        public ParticleEffect? progressFx;

        /// <summary>The points of the last placement.</summary>
        public KxTextLabel progressIncrementText;
        /// <summary>
        /// Ids of tween groups, not tweens. SetLevelProgress starts the first one when the gain
        /// label appears, and ResetIncrement rewinds the second.
        /// </summary>
        public string progressTweenGroupIn = "";
        public string progressTweenGroupOut = "";
        public HexTile? queuedCycloneIndicator;

        /// <summary>
        /// Sum of the gains since the last ResetIncrement. Zero also means that the label is
        /// hidden, so the next gain has to show it.
        /// </summary>
        [Runtime] public int progressIncrement;

        /// <summary>
        /// Null until first used. The getters below then fall back to the two authored images, so
        /// read these through them.
        /// </summary>
        private TexturePicture? _currentPrizeIcon, _nextPrizeIcon;

        public string ColorHex => ToHex(color);
        public string BgColorHex => ToHex(bgColor);

        /// <summary>
        /// Gives eight hex digits, two for each channel from X to W. Channels are clamped first,
        /// because a value above 1 wouldn't fit into a byte. For example (1, 0.5, 0, 1) becomes
        /// 255, 127.5, 0, 255, and 127.5 rounds to the even 128, which gives FF8000FF.
        /// </summary>
        private static string ToHex(Color color)
        {
            var channels = Vector4.Clamp((Vector4)color, Vector4.Zero, Vector4.One) * 255;
            return $"{(byte)MathF.Round(channels.X):X2}{(byte)MathF.Round(channels.Y):X2}"
                + $"{(byte)MathF.Round(channels.Z):X2}{(byte)MathF.Round(channels.W):X2}";
        }

        public TexturePicture GetCurrentPrizeIconImage() => _currentPrizeIcon = _currentPrizeIcon.OrNull() ?? prizeIconImage1;
        public TexturePicture GetNextPrizeIconImage() => _nextPrizeIcon = _nextPrizeIcon.OrNull() ?? prizeIconImage2;

        /// <summary>
        /// Both getters run before either field is assigned, so no image is lost. On the first call
        /// the second image becomes the current one.
        /// </summary>
        public void SwapIconImages() => (_currentPrizeIcon, _nextPrizeIcon) = (GetNextPrizeIconImage(), GetCurrentPrizeIconImage());

        public void ResetCurrentNextPrizeIcons()
        {
            (_currentPrizeIcon, _nextPrizeIcon) = (prizeIconImage1, prizeIconImage2);
            // Inactive labels are searched too, as SetPrizeIcon hides the count of a single item.
            foreach (var image in (TexturePicture[])[prizeIconImage1, prizeIconImage2])
            {
                IconManager.instance.OrNull()?.ReleaseIconFromRawImage(image);
                image.Enabled = false;
                image.SceneObject.GetInChildren<KxTextLabel>(inactive: true)?.SceneObject.SetActive(false);
            }
        }

        public void SetLevelProgress(int inProgress, int inDelta, int inThreshold, int inLevelIndex)
        {
            // The cast keeps the fraction: 3 of 10 fills 0.3 of the bar, while whole numbers would
            // give 0. The threshold must be above 0.
            progressFillbarImage.FillAmount = (float)inProgress / inThreshold;
            (progressFillbarImage.Color, progressBackgroundImage.Color) = (color, bgColor);
            progressText.Text = $"<color=#{ToHex(progressText.Color)}>{inProgress} <color=#808281>/ <color=#{ColorHex}>{inThreshold}";
            // Levels are counted from 0 but shown from 1.
            levelText.Text = $"{inLevelIndex + 1}";
            if (inDelta < 1)
                return;
            // Must be tested before the sum grows. With gains of 3 and then 2, the label appears
            // once with +3 and then only changes to +5.
            if (progressIncrement == 0)
            {
                progressIncrementText.SceneObject.SetActive(true);
                CoreUIUtils.PlayTweenGroup(progressTweenGroupIn, startOver: true);
            }
            progressIncrement += inDelta;
            progressIncrementText.Text = $"+{progressIncrement}";
            progressFx.OrNull()?.Emit(ParticlesPerScore, scoreAnimateTo.Position);
        }

        public void ResetIncrement()
        {
            progressIncrement = 0;
            progressIncrementText.Text = "+0";
            progressIncrementText.SceneObject.SetActive(false);
            // The label has shrunk, and is shown in its own size the next time.
            Tweens.WithId(progressTweenGroupOut).Rewind();
        }

        /// <summary>Shows what the next level brings.</summary>
        public void SetPrizeIcon(string inItemDefId, int inCount)
        {
            // Swapping first puts the new prize on the image that was waiting, and leaves the old
            // prize on the other one.
            SwapIconImages();
            var image = GetCurrentPrizeIconImage();
            // Released before the lookup, so the image gives up its former icon even when the new
            // item isn't found.
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(image);
            if (BaseDef.GetDef(inItemDefId, false) is not { } item)
            {
                Dbg.LogError($"Runes Reward: Could not get icon item def for {inItemDefId}");
                return;
            }
            IconManager.instance.OrFail().AssignIconToRawImage(null, item, null, image, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
            image.Color = image.Color.WithAlpha(1);
            if (image.SceneObject.GetInChildren<KxTextLabel>(inactive: true) is not { } count)
                return;
            // A single item shows its icon alone; three show +3.
            count.SceneObject.SetActive(inCount >= 2);
            count.Text = $"+{inCount}";
        }
    }
}
