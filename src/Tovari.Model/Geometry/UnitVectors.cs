namespace Tovari;

/// <summary>A table of unit vectors by slope, as raw fixed-point values. Used to normalize vectors.</summary>
internal static class UnitVectors
{
    // Entries of the table that differ from the rounded cosine and sine; slopes in 1/256. Correcting them would change the results of battles.
    private static readonly (int Slope, short X, short Y)[] irregularVectors =
    [
        (33, 254, 32), (34, 254, 33), (35, 254, 34), (36, 253, 36), (40, 253, 39), (43, 252, 43), (44, 252, 44),
        (45, 252, 45), (57, 250, 55), (58, 250, 56), (59, 249, 58), (60, 249, 59), (67, 248, 64), (68, 247, 67),
        (70, 247, 67), (72, 246, 70), (73, 246, 71), (75, 246, 71), (76, 245, 74), (78, 245, 74), (80, 244, 77),
        (83, 244, 78), (86, 243, 81), (87, 242, 83), (90, 242, 84), (92, 241, 86), (94, 240, 89), (96, 240, 89),
        (100, 238, 94), (103, 238, 95), (104, 237, 97), (106, 237, 97), (108, 236, 99), (112, 235, 102),
        (113, 234, 104), (115, 234, 104), (118, 232, 108), (120, 232, 108), (121, 231, 110), (132, 227, 118),
        (135, 226, 120), (137, 226, 120), (138, 225, 122), (140, 225, 122), (143, 224, 124), (151, 221, 129),
        (159, 218, 134), (164, 215, 139), (167, 215, 139), (172, 213, 142), (175, 211, 145), (177, 211, 145),
        (180, 209, 148), (185, 208, 149), (186, 207, 151), (190, 206, 152), (192, 205, 153), (198, 203, 156),
        (200, 202, 157), (206, 199, 161), (211, 197, 163), (219, 194, 167), (224, 193, 168), (227, 191, 170),
        (238, 188, 174), (241, 186, 176),
    ];

    /// <summary>The unit vector with the slope i / 256, for each i from 0 to 256: its larger component is at 2i, the smaller one at 2i + 1.</summary>
    public static readonly short[] MAG_PAIR_LUT = Build();

    private static short[] Build()
    {
        var table = new short[2 * 257];
        for (var i = 0; i <= 256; i++)
        {
            var angle = Math.Atan(i / 256.0);
            table[2 * i] = (short)Math.Floor(256 * Math.Cos(angle) + 0.5);
            table[2 * i + 1] = (short)Math.Floor(256 * Math.Sin(angle) + 0.5);
        }
        foreach (var (slope, x, y) in irregularVectors)
            (table[2 * slope], table[2 * slope + 1]) = (x, y);
        return table;
    }
}
