/*
 * Tests how FileUtils saves and loads files in the documents folder, above all its rotation
 * through several slots. A slot is a .dat file with a length and the content, paired with a .hed
 * file that holds the checksum. Saving replaces the oldest slot, and loading returns the newest
 * intact one. Because the tests work on real files in one folder, each uses its own file names,
 * and those that need a clean start delete them first.
 */
using System.Text;

namespace Tovari;

public class LocalFileTests
{
    private static readonly byte[] OldContent = "old"u8.ToArray();
    private static readonly byte[] NewContent = "newer"u8.ToArray();

    [Fact]
    public void Saved_files_start_with_their_length_and_are_private_to_the_user()
    {
        string[] slot = ["layout.dat"];
        FileUtils.SaveLatestFile(slot, NewContent);

        // The length is a four-byte integer with the lowest byte first. With a single slot nothing
        // follows the content, whereas a file in a group of slots also has a number after it.
        Assert.Equal([5, 0, 0, 0, .. NewContent], File.ReadAllBytes(GetFullPath("layout.dat")));
        Assert.Equal([16, 0, 0, 0, .. FileUtils.GetChecksum(NewContent)], File.ReadAllBytes(GetFullPath("layout.hed")));
        // Unix file modes aren't supported on Windows, where this call would throw.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(GetFullPath("layout.dat")));
        Assert.Equal(NewContent, FileUtils.LoadLatestFile(slot));
    }

    /// <summary>A folder with the name of a file makes the save fail when it reaches this file, as if the game had crashed at that moment.</summary>
    [Theory]
    [InlineData("crash1.hed.new", false)]
    [InlineData("crash2.dat.new", false)]
    [InlineData("crash3.dat", false)]
    [InlineData("crash4.hed", true)]
    public void A_save_interrupted_at_any_step_leaves_a_readable_file(string obstacle, bool isNewFileLoaded)
    {
        // The first six characters name the slot, so crash2.dat.new belongs to crash2.dat and each
        // case has its own files.
        string[] slot = [obstacle[..6] + ".dat"];
        FileUtils.SaveLatestFile(slot, OldContent);

        var movedFile = GetFullPath(obstacle + ".aside");
        // A folder can't take the name of an existing file, so the file steps aside and returns
        // after the failed save.
        if (File.Exists(GetFullPath(obstacle)))
            File.Move(GetFullPath(obstacle), movedFile);
        // The inner folder keeps the obstacle from being replaced or removed like an empty folder.
        Directory.CreateDirectory(GetFullPath(obstacle) + "/x");
        // The save must cope with the failure itself, since an exception would end the test here.
        FileUtils.SaveLatestFile(slot, NewContent);
        Directory.Delete(GetFullPath(obstacle), recursive: true);
        if (File.Exists(movedFile))
            File.Move(movedFile, GetFullPath(obstacle));

        // Only in the last case does the new content count as saved, even though the .hed file
        // moved back still belongs to the old content.
        Assert.Equal(isNewFileLoaded ? NewContent : OldContent, FileUtils.LoadLatestFile(slot));
        // Whatever the interrupted save left behind must not hinder the next one.
        FileUtils.SaveLatestFile(slot, NewContent);
        Assert.Equal(NewContent, FileUtils.LoadLatestFile(slot));
    }

    [Fact]
    public void Slots_are_written_in_turn()
    {
        string[] slots = ["turn1.dat", "turn2.dat", "turn3.dat"];
        // Five saves in three slots put 0, 1 and 2 in slots 1 to 3, then 3 over 0 and 4 over 1.
        for (byte i = 0; i < 5; i++)
        {
            FileUtils.SaveLatestFile(slots, [i]);
            Assert.Equal(i, Assert.Single(FileUtils.LoadLatestFile(slots)!));
        }
        FileUtils.SaveLatestFile(slots, null);
        // Saving null must change nothing. Index 4 is the first byte of content after the
        // four-byte length, which gives 3, 4 and 2.
        Assert.Equal([3, 4, 2], slots.Select(s => File.ReadAllBytes(GetFullPath(s))[4]));
    }

    [Fact]
    public void The_last_save_is_loaded_even_if_the_clock_was_set_back()
    {
        string[] slots = ["clock1.dat", "clock2.dat"];
        FileUtils.SaveLatestFile(slots, OldContent);
        // Seen by file time, the old save is now a day newer than the next one, so the order has
        // to come from elsewhere.
        File.SetLastWriteTimeUtc(GetFullPath(slots[0]), DateTime.UtcNow.AddDays(1));

        FileUtils.SaveLatestFile(slots, NewContent);

        Assert.Equal(NewContent, FileUtils.LoadLatestFile(slots));
    }

    /// <summary>When a folder is copied, its files can get new modification times, in any order.</summary>
    [Theory]
    [InlineData(1, 2, 3)]
    [InlineData(1, 3, 2)]
    [InlineData(2, 1, 3)]
    [InlineData(2, 3, 1)]
    [InlineData(3, 1, 2)]
    [InlineData(3, 2, 1)]
    public void Copying_the_folder_does_not_change_which_save_is_the_newest(params int[] copyOrder)
    {
        string[] slots = ["copy1.dat", "copy2.dat", "copy3.dat"];
        for (byte i = 0; i < 5; i++)
            FileUtils.SaveLatestFile(slots, [i]);
        // The slots hold 3, 4 and 2 at this point, so 4 must load whichever file has the latest
        // time.
        SetLastWriteTimes(slots, copyOrder);
        Assert.Equal([4], FileUtils.LoadLatestFile(slots));

        // This has to replace the 2 in the third slot. Choosing by file time could overwrite a
        // newer save.
        FileUtils.SaveLatestFile(slots, [5]);
        Assert.Equal([[5], [4], [3]], FileUtils.LoadFilesNewestFirst(slots));
    }

    [Fact]
    public void Saves_of_earlier_versions_are_ordered_by_file_time()
    {
        string[] slots = ["before1.dat", "before2.dat", "before3.dat"];
        // SaveWithMD5 writes no number, so only the file times can tell these saves apart.
        for (byte i = 0; i < slots.Length; i++)
            FileUtils.SaveWithMD5(slots[i], new MemoryStream([i]));
        // The second slot is the newest and the third the oldest, which gives the order 1, 0, 2.
        // The next save then replaces the 2.
        SetLastWriteTimes(slots, [-2, -1, -3]);
        Assert.Equal([[1], [0], [2]], FileUtils.LoadFilesNewestFirst(slots));

        FileUtils.SaveLatestFile(slots, NewContent);
        Assert.Equal([NewContent, [1], [0]], FileUtils.LoadFilesNewestFirst(slots));
    }

    [Theory]
    [InlineData(long.MaxValue)]
    [InlineData(-1L)]
    public void A_slot_with_a_damaged_number_is_ordered_by_file_time(long number)
    {
        string[] slots = ["number1.dat", "number2.dat"];
        // Both cases use the same names, so files of the previous case have to go.
        FileUtils.DeleteFiles(slots);
        FileUtils.SaveLatestFile(slots, OldContent);
        using (var file = File.OpenWrite(GetFullPath(slots[0])))
        {
            // The number follows the length and the content, here at position 4 + 3 = 7.
            file.Position = sizeof(int) + OldContent.Length;
            file.Write(BitConverter.GetBytes(number));
        }
        // If long.MaxValue were believed, no later save could have a higher number. The file time
        // a day back puts this slot second, and its content must still load.
        File.SetLastWriteTimeUtc(GetFullPath(slots[0]), DateTime.UtcNow.AddDays(-1));
        FileUtils.SaveLatestFile(slots, NewContent);
        Assert.Equal([NewContent, OldContent], FileUtils.LoadFilesNewestFirst(slots));
    }

    /// <summary>
    /// The data covers an empty file, a length cut off after two bytes, and lengths of 2147483647,
    /// -1 and 5 followed by too few bytes. An empty second argument keeps the valid .hed file.
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("0300", "")]
    [InlineData("FFFFFF7F01", "")]
    [InlineData("FFFFFFFF01", "")]
    [InlineData("0500000061", "")]
    [InlineData("056E657765", "0F")]
    [InlineData("0500000078787878", "10000000")]
    public void The_previous_slot_is_loaded_if_the_newest_is_damaged(string data, string checksumFile)
    {
        string[] slots = ["damage1.dat", "damage2.dat"];
        FileUtils.DeleteFiles(slots);
        Assert.Null(FileUtils.LoadLatestFile(slots));
        FileUtils.SaveLatestFile(slots, OldContent);
        FileUtils.SaveLatestFile(slots, NewContent);

        // The second save went to the second slot, so this damages the newest one and leaves the
        // old content intact.
        File.WriteAllBytes(GetFullPath(slots[1]), Convert.FromHexString(data));
        if (checksumFile.Length > 0)
            File.WriteAllBytes(GetFullPath("damage2.hed"), Convert.FromHexString(checksumFile));

        Assert.Equal(OldContent, FileUtils.LoadLatestFile(slots));
    }

    [Fact]
    public void The_last_intact_slot_is_loaded_if_all_newer_ones_are_damaged()
    {
        string[] slots = ["last1.dat", "last2.dat", "last3.dat"];
        FileUtils.SaveLatestFile(slots, OldContent);
        // Each save must go to the slot damaged next. After last2 is emptied, the save has to
        // choose last3 and spare last1, the only intact copy.
        foreach (var damaged in slots[1..])
        {
            FileUtils.SaveLatestFile(slots, NewContent);
            File.WriteAllBytes(GetFullPath(damaged), []);
        }
        Assert.Equal(OldContent, FileUtils.LoadLatestFile(slots));
    }

    /// <summary>
    /// Public fields are saved, properties are not. The initial values are the defaults that
    /// missing fields must keep.
    /// </summary>
    private class Settings
    {
        public string name = "";
        public bool isRead = true;
        public List<int> numbers = [];

        public int IgnoredProperty { get; set; } = 4;
    }

    [Fact]
    public void Settings_files_keep_any_text_and_the_defaults_of_missing_fields()
    {
        Assert.True(FileUtils.SaveWithMD5("plain.dat", new Settings { name = "戦", numbers = [1] }));

        // The text after the four-byte length is pure ASCII, because other characters are escaped.
        Assert.Equal("""{"name":"\u6226","isRead":true,"numbers":[1]}""", Encoding.ASCII.GetString(File.ReadAllBytes(GetFullPath("plain.dat"))[4..]));
        Assert.True(FileUtils.LoadWithMD5<Settings>("plain.dat", out var settings));
        Assert.Equal("戦", settings!.name);
        // The unknown entry is skipped, and isRead keeps its initial true instead of becoming
        // false.
        Assert.True(PlainJson.Read<Settings>("""{"more":{"x":[1]}}""").isRead);
    }

    [Fact]
    public void Wildcard_deletion_removes_matching_files_and_their_temporary_copies()
    {
        FileUtils.SaveLatestFile(["wild1.dat"], OldContent);
        FileUtils.SaveLatestFile(["wild2.dat"], OldContent);
        File.WriteAllBytes(GetFullPath("wild2.dat.new"), OldContent);
        // This temporary copy has no finished file beside it and must be found all the same.
        File.WriteAllBytes(GetFullPath("wild3.dat.new"), OldContent);

        FileUtils.DeleteFilesWithWildcard("wild*.dat");

        // Only the .hed files remain, because the pattern ends in .dat.
        Assert.Equal(["wild1.hed", "wild2.hed"], Directory.GetFiles(FileUtils.GetDocumentsFolder(), "wild*").Select(Path.GetFileName).Order());
    }

    [Theory]
    [InlineData("Panels/Box", "", "Panels/Box.bytes")]
    [InlineData("Panels/Box.png", "png", "Panels/Box.png")]
    [InlineData("a/b.c/d", "", "a/b.c/d.bytes")]
    [InlineData(".hidden", "", ".hidden.bytes")]
    public void A_file_extension_starts_after_the_last_dot_of_the_file_name(string path, string extension, string withBytes)
    {
        // Neither a dot in a folder name, as in a/b.c/d, nor one at the start of the file name
        // begins an extension.
        Assert.Equal(extension.Length > 0, FileUtils.HasExtension(path));
        Assert.True(FileUtils.IsExtension(path, extension));
        Assert.Equal(extension.Length > 0 ? path[..^(extension.Length + 1)] : path, FileUtils.RemoveExtension(path));
        // A path that already has an extension stays unchanged: Panels/Box.png doesn't become
        // Panels/Box.png.bytes.
        Assert.Equal(withBytes, FileUtils.AddExtension(path, "bytes"));
        Assert.Equal(withBytes, FileUtils.AddExtension(path, ".bytes"));
    }

    /// <summary>
    /// The two files in Top/UI/A share one entry, without the prefix Top/. A file directly in Top
    /// belongs to the empty name.
    /// </summary>
    [Fact]
    public void Folders_are_listed_once_in_lower_case()
        => Assert.Equal(["ui/a", ""], FileUtils.GetUniqueFolderSet(["Top/UI/A/x", "Top/UI/A/y", "Top/z", "lone"], "Top/"));

    /// <summary>
    /// Pairs each slot with its offset in minutes; negative offsets lie in the past. Only the .dat
    /// files are changed.
    /// </summary>
    private static void SetLastWriteTimes(string[] slots, int[] minutesFromNow)
    {
        foreach (var (slot, minute) in slots.Zip(minutesFromNow))
            File.SetLastWriteTimeUtc(GetFullPath(slot), DateTime.UtcNow.AddMinutes(minute));
    }

    private static string GetFullPath(string filename) => FileUtils.GetFullFilename(filename);
}
