using System.Collections.Generic;
using System.Numerics;
using Xunit;

namespace Stage.Tests.Scenes;

public class CopyTests : EngineTest
{
    [Fact]
    public void A_copy_has_its_own_values_and_points_into_itself()
    {
        SceneObject outside = Engine.Scenes.Create("outside");
        SceneObject template = SceneObject.CreateTemplate("Dialog");
        SceneObject title = SceneObject.CreateTemplate("Title", parent: template);
        SceneObject icon = SceneObject.CreateTemplate("Icon", parent: title);
        icon.SetActive(false);
        icon.Layer = 7;
        icon.Transform.LocalPosition = new Vector3(1, 2, 3);
        var holder = template.Add<Holder>();
        var mark = icon.Add<Mark>();
        (holder.Title, holder.Mark, holder.Outside, holder.Shared) = (title, mark, outside, new Shared { Value = 5 });
        holder.Numbers.Add(3);
        holder.Marks = [mark, mark];
        holder.Named["icon"] = icon;
        holder.Inner = new Deeper { Objects = { title }, More = 4 };
        holder.Clicked.Authored.Add(new AuthoredListener { Target = mark, Method = "Hit" });
        holder.Clicked.Add(() => holder.Count++);
        holder.Count = 9;
        holder.SetSecret(8);

        // Often enough for the copying code to be compiled.
        for (int round = 0; round < 30; round++)
        {
            Holder copy = holder.Copy();
            SceneObject copiedTitle = copy.Transform.Find("Title")!.SceneObject;
            SceneObject copiedIcon = copy.Transform.Find("Title/Icon")!.SceneObject;
            var copiedMark = copiedIcon.Get<Mark>()!;

            Assert.Equal("Dialog(Clone)", copy.Name);
            Assert.Equal((false, 7, new Vector3(1, 2, 3)), (copiedIcon.IsActive, copiedIcon.Layer, copiedIcon.Transform.LocalPosition));
            Assert.Same(copiedTitle, copy.Title);
            Assert.Same(copiedMark, copy.Mark);
            Assert.Equal([copiedMark, copiedMark], copy.Marks);
            Assert.Same(copiedIcon, copy.Named["icon"]);
            Assert.Same(outside, copy.Outside);
            Assert.Same(holder.Shared, copy.Shared);
            Assert.Equal((0, 8), (copy.Count, copy.Secret));
            var inner = Assert.IsType<Deeper>(copy.Inner);
            Assert.Equal([copiedTitle], inner.Objects);
            Assert.Equal(4, inner.More);

            copy.Numbers.Add(4);
            Assert.Equal([3], holder.Numbers);
            copy.Clicked.Raise();
            Assert.Equal((1, 0, 9), (copiedMark.Hits, mark.Hits, holder.Count));
            copy.SceneObject.DestroyNow();
            if (round == 25) System.Threading.Thread.Sleep(100);
        }
    }

    [Fact]
    public void Only_copies_of_a_template_wake()
    {
        SceneObject template = SceneObject.CreateTemplate("Template");
        var mark = template.Add<Mark>();
        template.SetActive(false);
        template.SetActive(true);
        Assert.False(mark.HasWoken);
        Assert.Null(Engine.Scenes.Find("Template"));

        SceneObject parent = Engine.Scenes.Create("parent");
        parent.Transform.Position = new Vector3(10, 0, 0);
        Assert.Equal(new Vector3(10, 0, 0), template.Copy(parent.Transform).Transform.Position);
        Mark placed = mark.Copy(new Vector3(1, 0, 0), Rotation.FromEuler(0, 90, 0), parent.Transform);
        Assert.True(placed.HasWoken);
        Assert.Equal((new Vector3(1, 0, 0), 1), (placed.WokenAt, placed.Transform.SiblingIndex));

        template.Transform.SetParent(parent.Transform);
        Assert.Equal(["'Template' can't be put under 'parent': one of them is a template."], TakeLog());
    }

    private sealed class Shared : DataAsset
    {
        public int Value;
    }

    [Authored]
    private class Inner
    {
        public List<SceneObject> Objects = [];
    }

    private sealed class Deeper : Inner
    {
        public int More;
    }

    private sealed class Holder : ScriptBehaviour
    {
        public SceneObject? Title;
        public SceneObject? Outside;
        public Mark? Mark;
        public Mark[] Marks = [];
        public Shared? Shared;
        public List<int> Numbers = [];
        public Dictionary<string, SceneObject> Named = [];
        public Inner? Inner;

        [Authored(false)]
        public int Count;

        [Authored]
        private int _secret;

        [Authored]
        public SceneEvent Clicked { get; set; } = new();

        public int Secret => _secret;

        public void SetSecret(int value) => _secret = value;
    }

    private sealed class Mark : ScriptBehaviour
    {
        public int Hits { get; private set; }

        public bool HasWoken { get; private set; }

        public Vector3 WokenAt { get; private set; }

        protected override void WhenWoken() => (HasWoken, WokenAt) = (true, Transform.Position);

        private void Hit() => Hits++;
    }
}
