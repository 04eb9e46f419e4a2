/*
 * Tests the way from XML text to live objects: Template.Parse builds a template, Scene.Instantiate
 * copies it or a live object, and the assertions inspect the components of the result. Several
 * tests share the Window text, so a change there affects their expected values. The test of packed
 * templates calls the stages itself, from SourceReader through TemplateExpander and
 * SourceSerializer to TemplateBinder. Component types have to be registered before the first
 * template is parsed, which the static constructor takes care of.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class TemplateTests : IDisposable
{
    /// <summary>
    /// In this raw string the \n in the title is a backslash and a letter, which the template turns
    /// into a line break. Names after # refer to objects that may come later in the text, and
    /// semicolons separate list entries. The underscore form puts the Gadget on the enclosing
    /// Window object, while Caption elements become child objects.
    /// </summary>
    private const string Window = """
        <Object name="Window" tag="Popup" layer="5" pos="1,2">
          <_Gadget main="#Title" stars="#Star0; #Star1" root="#Body" anchor="#Title" size="30,40" side="right" steps="3; 4">
            <medals>
              <item label="#Star1" points="7" offset="1,-1"/>
              <item points="8"/>
            </medals>
          </_Gadget>
          <Caption name="Title" text="雪\n国" color="ff800080"/>
          <Object name="Body" active="false">
            <repeat count="2"><Caption name="Star{i}" text="{i}" enabled="false"/></repeat>
          </Object>
        </Object>
        """;

    /// <summary>
    /// xUnit creates an instance of this class per test case, so objects of one test don't show up
    /// in the RootTransforms of another. Objects join this world without it being passed to them.
    /// </summary>
    private readonly World world = new();

    /// <summary>
    /// Runs once, before the first instance exists, and makes Caption, Row and Gadget known as
    /// element names.
    /// </summary>
    static TemplateTests() => TemplateTypes.Register(typeof(TemplateTests).Assembly);

    public void Dispose() => world.Dispose();

    [Fact]
    public void Instances_have_all_fields_set_before_their_creation_hooks_run()
    {
        var parent = new SceneObject("Screen").Transform;
        var it = Scene.Instantiate(Template.Parse(Window), parent);
        var gadget = it.GetComponent<Gadget>()!;
        var title = it.FindInChildren("Title")!;

        Assert.Equal("Window(Clone)", it.Name);
        // The title states no layer and has 5 from Window. The position "1,2" leaves z at 0.
        Assert.Equal(("Popup", 5, new Vector3(1, 2, 0)), (it.Tag, title.Layer, it.Transform.LocalPosition));
        // Written by OnCreate, so it proves that the text, both stars and the parent were in place
        // before the hook ran. Setting any of them later would leave a gap in this string.
        Assert.Equal("雪\n国 2 Screen", gadget.ValuesAtCreation);
        // The digits are in the order red, green, blue, alpha: ff, 80, 00, 80 give 1, 128/255, 0,
        // 128/255.
        Assert.Equal(new Color(1, 128 / 255f, 0, 128 / 255f), gadget.Main!.Color);
        Assert.Equal((new Vector2(30, 40), Side.Right), (gadget.Size, gadget.Side));
        Assert.Equal([3, 4], gadget.Steps);
        Assert.Same(title.Transform, gadget.Anchor);
        Assert.False(gadget.Root!.ActiveSelf);
        Assert.Equal(["0", "1"], gadget.Stars.Select(s => s.Text));
        Assert.False(gadget.Stars[0].Enabled);
        // The second item has no label attribute, so its Label stays null instead of causing an
        // error.
        Assert.Equal([(gadget.Stars[1], 7), (null, 8)], gadget.Medals.Select(m => (m.Label, m.Points)));
    }

    [Fact]
    public void Copies_refer_to_their_own_children_and_share_no_lists_or_records()
    {
        var template = Template.Parse(Window);
        var live = Scene.Instantiate(template).GetComponent<Gadget>()!;
        var outside = new SceneObject("Outside").AddComponent<Caption>();
        live.Main!.Text = "changed";
        // This label lies outside the copied object, so there is no counterpart to redirect it to.
        // The last assertion expects the copy to keep the very same reference.
        live.Medals[1].Label = outside;
        live.Clicked = () => { };

        // Both copies are made before the loop body runs, and after the changes to the live
        // gadget. The first comes from the template, the second from the live object, and the same
        // rules hold for both.
        foreach (var copy in (Gadget[])[Scene.Instantiate(template).GetComponent<Gadget>()!, Scene.Instantiate(live.SceneObject).GetComponent<Gadget>()!])
        {
            Assert.True(copy.Main!.Transform.IsSelfOrDescendantOf(copy.Transform));
            Assert.True(copy.Anchor!.IsSelfOrDescendantOf(copy.Transform));
            Assert.True(copy.Stars[1].Transform.IsSelfOrDescendantOf(copy.Root!.Transform));
            // Both members were written as "#Star1", so they must still meet in one object after
            // copying, and it must be the copy's own.
            Assert.Same(copy.Stars[1], copy.Medals[0].Label);
            Assert.NotSame(live.Medals[0], copy.Medals[0]);
            Assert.Null(copy.Clicked);
        }
        // The copy of the live object was created last and has no parent, so it is the last root.
        // Creating another root object before this line would break the lookup.
        var ofLive = world.RootTransforms[^1].SceneObject.GetComponent<Gadget>()!;
        Assert.Equal("changed 2 ", ofLive.ValuesAtCreation);
        Assert.Same(outside, ofLive.Medals[1].Label);
    }

    [Fact]
    public void A_copied_sprite_shares_the_material_but_not_its_values()
    {
        var original = new SceneObject("Card").AddComponent<SpriteRenderer>();
        original.Material = new Material("Sprites/SeparateAlpha Mip Bias Color");
        original.Values = new MaterialValues();
        original.Values.SetFloat("_AlphaStart", 0.5f);

        var copy = Scene.Instantiate(original.SceneObject).GetComponent<SpriteRenderer>()!;
        // Changed only after copying: the copy must still read 0.5, which shows that its values
        // are separate, while the material is the same object.
        original.Values.SetFloat("_AlphaStart", 0.9f);

        Assert.Same(original.Material, copy.Material);
        Assert.Equal(0.5f, copy.Values!.GetFloat("_AlphaStart"));
    }

    [Fact]
    public void Instantiate_uses_the_changed_template_and_a_position_in_world_space()
    {
        var template = Template.Parse(Window);
        var parent = new SceneObject("Parent").Transform;
        parent.Position = new Vector3(10, 0, 0);
        parent.LocalScale = new Vector3(2);
        // The template is changed after parsing and before instantiating. Window sets layer 5, and
        // the check below looks at a star two levels down, so the new layer has to reach all the
        // way there.
        template.SetLayerRecursively(0);

        var it = Scene.Instantiate(template, new Vector3(4, 5, 6), Quaternion.Identity, parent);

        Assert.Equal(0, it.GetComponent<Gadget>()!.Stars[0].SceneObject.Layer);
        // The position is meant in world space although a parent is given. With the parent at x =
        // 10 and a scale of 2, the local position has to become (-3, 2.5, 3).
        Assert.Equal(new Vector3(4, 5, 6), it.Transform.Position);
    }

    [Fact]
    public void Each_use_of_a_part_has_its_own_parameters_slots_and_overrides()
    {
        // The part must be added before the list is parsed, because Parse looks up ListRow in
        // these sources. Row A leaves the unnamed slot empty and row B fills it, so the two uses
        // show both outcomes.
        var sources = new TemplateSources();
        sources.AddParts(SourceReader.Read("parts", """
            <parts>
              <part name="ListRow" text="none" color="" depth="4">
                <Row title="#Label">
                  <Caption name="Label" text="{text}" color="{color}"/><Caption name="Deep" text="{depth-6} {depth+1}"/>
                  <Object name="Left"><slot name="left"/></Object>
                  <Object name="Body"><slot><Object name="Nothing"/></slot></Object>
                </Row>
              </part>
            </parts>
            """));
        var it = Scene.Instantiate(Template.Parse("""
            <Object name="List">
              <ListRow name="A" text="first" pos="0,5"><Object name="Icon" slot="left"/></ListRow>
              <ListRow name="B" color="000000">
                <set at="Label" text="second" active="false"/>
                <Object name="Inner"/>
                <_Gadget side="right"/>
              </ListRow>
            </Object>
            """, sources: sources));
        var (a, b) = (it.FindInChildren("A")!, it.FindInChildren("B")!);

        // Parameters can be used in sums: the default depth of 4 gives 4 - 6 = -2 and 4 + 1 = 5.
        Assert.Equal("-2 5", a.FindInChildren("Deep")!.GetComponent<Caption>()!.Text);
        // Row A passes no colour, and the empty default leaves the Caption at its initial white
        // rather than failing to parse.
        Assert.Equal(("first", Color.White), (a.GetComponent<Row>()!.Title.Text, a.GetComponent<Row>()!.Title.Color));
        // The set element is applied after the part's own attributes, so "second" replaces the
        // default text "none".
        Assert.Equal(("second", Color.Black), (b.GetComponent<Row>()!.Title.Text, b.GetComponent<Row>()!.Title.Color));
        // The part declares no pos parameter, so the attribute goes to the root object of the
        // part.
        Assert.Equal(new Vector3(0, 5, 0), a.Transform.LocalPosition);
        Assert.False(b.GetComponent<Row>()!.Title.SceneObject.ActiveSelf);
        Assert.Equal(Side.Right, b.GetComponent<Gadget>()!.Side);
        Assert.Equal("Left", a.FindInChildren("Icon")!.Transform.Parent!.Name);
        // Content without a slot attribute goes into the unnamed slot and replaces its default
        // content, so Nothing is missing in B but present in A.
        Assert.Equal("Body", b.FindInChildren("Inner")!.Transform.Parent!.Name);
        Assert.Null(b.FindInChildren("Nothing"));
        Assert.NotNull(a.FindInChildren("Nothing"));
    }

    /// <summary>
    /// Positions are line and column, counted from 1, and point at the name of the element or
    /// attribute: in "&lt;Caption txet=" the attribute starts at column 10. A bad value passed to a
    /// part is reported where the part is used, as in (3,4), but a bad expression is reported
    /// inside the part, as in (2,31).
    /// </summary>
    [Theory]
    [InlineData("<Object>\n  <Capton/>\n</Object>", "t.xml(2,4): error TMP10: Capton is neither a component nor a part; did you mean Caption?")]
    [InlineData("<Caption txet=\"a\"/>", "t.xml(1,10): error TMP11: Caption has no field txet; available are Alpha, Color, Text")]
    [InlineData("<Caption color=\"redish\"/>", "t.xml(1,10): error TMP12: \"redish\" isn't valid here; write a colour")]
    [InlineData("<Gadget side=\"up\"/>", "write one of Left, Right")]
    [InlineData("<Gadget main=\"#Title\"><Object name=\"Title\"/></Gadget>", "t.xml(1,9): error TMP15: No object \"Title\" in this template has a Caption. Objects that have one: none")]
    [InlineData("<Gadget main=\"Title\"/>", "t.xml(1,9): error TMP14")]
    [InlineData("<Object>\n<Template src=\"a/b\"/></Object>", "t.xml(2,2): error TMP05: There is no template a/b")]
    [InlineData("<Object><part name=\"A\">\n<A/></part><A/></Object>", "t.xml(2,2): error TMP02: A contains itself")]
    [InlineData("<Object>\n<part name=\"A\" x=\"\"><Caption color=\"{x}\"/></part>\n<A x=\"redish\"/></Object>", "t.xml(3,4): error TMP12: \"redish\"")]
    [InlineData("<Object>\n<part name=\"A\" shade=\"\"><Caption color=\"{shade}\"/></part>\n<A shaed=\"red\"/></Object>", "t.xml(3,4): error TMP11: A has no parameter shaed; did you mean shade?")]
    [InlineData("<Object>\n<part name=\"A\" shade=\"\"><Caption color=\"{shade}\"/></part>\n<A width=\"9\"/></Object>", "A has no parameter width; available are name, shade, and the fields of Caption")]
    [InlineData("<Object>\n<Object><part name=\"A\"><Object/></part></Object></Object>", "t.xml(2,10): error TMP01")]
    [InlineData("<Object>\n<part name=\"A\" x=\"1\"><Caption text=\"{y}\"/></part><A/></Object>", "t.xml(2,31): error TMP04: {y}")]
    [InlineData("<Object>\n<part name=\"A\"><Object/></part><A><Object slot=\"x\"/></A></Object>", "t.xml(2,43): error TMP07: The part A has no slot x")]
    [InlineData("<Object>\n<set at=\"A\"/></Object>", "t.xml(2,2): error TMP06")]
    [InlineData("<Object>text</Object>", "t.xml(1,2): error TMP16")]
    [InlineData("<Caption text=\"a & b\"/>", "error XML: Write &amp; instead of &")]
    [InlineData("<Object>\n<part name=\"A\" x=\"a\"><Caption text=\"{x+1}\"/></part><A/></Object>", "t.xml(2,31): error TMP04: {x+1} needs a number, not \"a\"")]
    [InlineData("<Object>\n</Objekt>", "t.xml(2,3): error XML")]
    public void Mistakes_in_templates_are_reported_with_line_and_explanation(string text, string message)
    {
        var error = Assert.Throws<ContentException>(() => Template.Parse(text, "t.xml"));
        // Only a fragment is compared, so some cases leave out the position or the end of the
        // message.
        Assert.Contains(message, error.Message);
    }

    [Fact]
    public void Packed_templates_create_the_same_objects_and_keep_line_numbers()
    {
        // Parts and repeats are expanded before packing, so binding the unpacked source needs no
        // TemplateSources.
        var packed = SourceSerializer.ToBytes(TemplateExpander.Expand(SourceReader.Read("w.xml", Window), new TemplateSources()));
        var gadget = Scene.Instantiate(TemplateBinder.Bind(SourceSerializer.FromBytes(packed))).GetComponent<Gadget>()!;
        Assert.Equal(("雪\n国", 8), (gadget.Main!.Text, gadget.Medals[1].Points));

        // This source is packed without being expanded, so the unknown element is noticed only by
        // Bind. The file name and position must therefore have travelled through the bytes.
        var wrong = SourceSerializer.ToBytes(SourceReader.Read("w.xml", "<Object>\n<Gone/></Object>"));
        Assert.StartsWith("w.xml(2,2)", Assert.Throws<ContentException>(() => TemplateBinder.Bind(SourceSerializer.FromBytes(wrong))).Message);
        // Cuts the data at 0, 7, 14 and so on, below the full length. Each cut must give
        // InvalidDataException exactly, since Assert.Throws accepts no other type, not even a
        // derived one.
        for (var length = 0; length < packed.Length; length += 7)
            Assert.Throws<InvalidDataException>(() => SourceSerializer.FromBytes(packed[..length]));
    }
}
