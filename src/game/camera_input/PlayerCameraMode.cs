/// <summary>The views of the player's camera.</summary>
public enum PlayerCameraMode
{
    WorldExterior = 0, WorldInterior = 1,
    SanctuaryExterior = 9, SanctuaryInterior = 10, SanctuaryEdit = 11,
    Customizer = 12, Shop = 13, Expanse = 20, Selfie = 30, GreenhouseEdit = 31,
    Off = 1000,
}
