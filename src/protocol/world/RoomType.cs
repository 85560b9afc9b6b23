/// <summary>What kind of room the game server has put a player into. Its numbers are not those of the level definitions.</summary>
public enum RoomType
{
    WORLD = 0,
    MINIGAME = 1,
    SANCTUARY = 2,
    LOBBY = 3,
    TUTORIAL = 4,
    PARTY = 5,
    WORLDGAME = 6,
    QUEST = 7,
    HIDEOUT = 8,
    PETPARTY = 9,
    SOCIAL_EXPANSE = 10,
    MENU_DOWNLOADER = 11,
    MENU_LOGIN = 12,
    EDITOR = 13,
}
