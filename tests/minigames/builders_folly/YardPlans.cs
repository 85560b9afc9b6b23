namespace Tamsel.Minigames.Tests;

/// <summary>
/// A plan with all stars for each level of the builders' yard. A line with numbers is a path: its corners, each by column and row. Other
/// lines put a station somewhere: its kind, its place, how often it is turned, how it is mirrored, its product and its colour.
/// </summary>
internal static class YardPlans
{
    /// <summary>The two levels that teach the game.</summary>
    internal static readonly string[] Tutorial =
    [
        """
        0,1 5,1
        """,
        """
        Cut 3 3 turn1 mirror option2
        0,1 1,1 1,2 2,2 3,2
        3,4 2,4 1,4 0,4
        """,
    ];

    /// <summary>The normal levels.</summary>
    internal static readonly string[] Level =
    [
        """
        0,1 5,1
        0,1 0,2 5,2 5,1
        """,
        """
        0,1 4,1 4,2
        0,1 0,4 2,4 2,3 4,3 4,2
        7,4 7,3 5,3 5,2 4,2
        """,
        """
        0,2 6,2 7,2
        0,2 0,1 7,1 7,2
        0,4 1,4 1,3 2,3 2,4 7,4 7,2
        """,
        """
        Cut 3 2
        0,2 0,1 2,1 2,2
        4,2 4,1 7,1 7,2
        Cut 3 3 flip option2
        0,2 0,4 2,4 2,3
        4,3 4,4 6,4 6,2 7,2
        """,
        """
        Cut 2 2
        0,3 0,1 1,1 1,2
        Cut 2 4 flip option2
        0,3 0,5 1,5 1,4
        Build 6 2
        3,2 3,1 4,1 4,2 6,2
        3,4 3,5 4,5 4,3 6,3
        6,2 8,2 8,3 9,3
        0,6 9,6 9,3
        """,
        """
        Cut 3 1 flip
        0,1 1,1 1,2 2,2 2,1
        Build 6 2
        4,1 4,2 6,2
        Sew 3 4
        0,5 0,4 3,4
        3,4 5,4 5,3 6,3
        6,2 9,2 9,3
        Sew 3 6
        0,5 1,5 1,6 3,6
        3,6 9,6 9,3
        """,
        """
        Kiln 7 2 turn1
        7,0 7,2
        Kiln 3 2 turn1
        2,0 3,0 3,2
        Build 6 5 turn1
        7,3 7,4 6,4 6,5
        3,3 3,4 5,4 5,5
        6,5 6,7 5,7
        Kiln 1 2 turn1 option2
        2,0 1,0 1,2
        1,3 1,7 5,7
        """,
        """
        Dye 3 1 Red
        0,3 0,1 3,1
        Sew 6 2
        4,2 6,2
        6,2 9,2 9,4
        Dye 2 4 Blue
        0,3 0,4 2,4
        Cut 6 5 flip
        3,5 4,5 4,6 5,6 5,5
        7,5 7,6 9,6 9,4
        """,
        """
        Kiln 2 1 option2
        0,1 2,1
        Kiln 2 6
        0,6 2,6
        Build 6 3
        3,1 5,1 5,3 6,3
        3,6 5,6 5,4 6,4
        6,3 7,3 7,6 9,6 9,5 11,5
        Sew 9 1 mirror
        11,1 9,1
        9,1 8,1 8,2 11,2 11,5
        """,
        """
        Cut 3 1 flip
        0,1 1,1 1,2 2,2 2,1
        Cut 3 4
        0,4 0,3 2,3 2,4
        Build 8 2
        4,1 4,2 8,2
        4,4 4,3 8,3
        8,2 13,2 13,4
        Cut 3 5 flip
        0,4 0,5 1,5 1,6 2,6 2,5
        Build 9 5
        4,5 4,6 5,6 5,5 6,5 6,4 8,4 8,5 9,5
        Sew 7 6
        5,7 6,7 6,6 7,6
        7,6 9,6
        9,5 13,5 13,4
        """,
    ];

    /// <summary>The levels for experts.</summary>
    internal static readonly string[] Expert =
    [
        """
        Cut 2 2
        0,3 0,1 1,1 1,2
        3,2 3,1 9,1 9,4
        Cut 2 5 flip option2
        0,3 0,6 1,6 1,5
        3,5 3,6 9,6 9,4
        0,3 3,3 3,4 9,4
        """,
        """
        Cut 3 1 flip
        0,1 1,1 1,2 2,2 2,1
        Build 6 2
        4,1 4,2 6,2
        Sew 3 6 option2
        0,6 3,6
        3,6 4,6 4,5 3,5 3,3 6,3
        Dye 7 4 turn1 Blue
        6,2 8,2 8,4
        7,5 7,6 9,6 9,5
        """,
        """
        Kiln 2 1
        0,1 2,1
        Build 6 2
        3,1 5,1 5,2 6,2
        Kiln 2 2
        0,3 0,2 2,2
        3,2 4,2 4,3 6,3
        Kiln 2 4
        0,3 0,4 2,4
        Build 6 5
        3,4 5,4 5,5 6,5
        Kiln 2 6 option2
        0,6 2,6
        3,6 6,6
        6,2 11,2 11,4
        6,5 11,5 11,4
        """,
        """
        Sew 2 1
        0,1 2,1
        Cut 3 4
        0,4 0,3 2,3 2,4
        Build 7 2
        2,1 6,1 6,2 7,2
        4,4 4,3 7,3
        Dye 9 2 Red
        7,2 9,2
        10,3 13,3 13,4
        Sew 3 6
        0,4 0,6 3,6
        Dye 9 5 Blue
        3,6 7,6 7,5 9,5
        10,6 13,6 13,4
        """,
    ];
}
