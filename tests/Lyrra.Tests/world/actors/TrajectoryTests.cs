using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class TrajectoryTests : EngineTest
{
    /// <summary>Two steps straight ahead, bent evenly.</summary>
    [Fact]
    public void A_clip_ends_where_it_has_to()
    {
        (Func<AnimationClipTrajectoryInfo, Trajectory> Warp, Vector3 Middle, Vector3 End)[] cases =
        [
            // The place, and the facing.
            (walk => walk.BendTrajectory(0), new(0, 1, 0), new(0, 2, 0)),
            (walk => walk.BendTrajectory(90), new(0.7071f, 0.7071f, 45), new(1.7071f, 0.7071f, 90)),
            (walk => walk.MatchFacing(-90), new(-0.7071f, 0.7071f, -45), new(-1.7071f, 0.7071f, -90)),
            (walk => walk.MatchPosition(1, 2), new(0.5f, 1, 0), new(1, 2, 0)),
            (walk => walk.MatchPositionAndFacing(90, 0, 0), new(-0.1464f, 0.3536f, 45), new(0, 0, 90)),
            (walk => walk.MatchPositionWithNaturalFacing(2, 2), new(0.8536f, 1.3536f, 45), new(2, 2, 90)),
            (walk => { walk.TotalBendArea = 0; return walk.BendTrajectory(90); }, new(0, 1, 0), new(0, 2, 0)),
        ];
        for (int i = 0; i < cases.Length; i++)
        {
            var walk = new AnimationClipTrajectoryInfo
            {
                Bend = Curve.Straight(0, 1, 1, 1), TotalBendArea = 1, LastBendTime = 1, Length = 1,
                original = new Trajectory { x = Keys(0, 0, 0), z = Keys(0, 1, 2), yRotation = Keys(0, 0, 0) },
            };
            Assert.Equal(0, walk.GetEntrySpeed());
            ((IReadFromData)walk).WhenRead();
            Assert.Equal(new Vector3(0, 0, 2), walk.GetTotalTranslation());
            Trajectory warped = cases[i].Warp(walk);
            Assert.Same(warped, walk.warped);
            AssertNear(i, cases[i].Middle, warped, 1);
            AssertNear(i, cases[i].End, warped, 2);
        }

        static Curve Keys(params float[] values) => new([.. values.Select((value, i) => new CurveKey(i / 2f, value, 0, 0))]);

        static void AssertNear(int number, Vector3 expected, Trajectory path, int key)
        {
            var actual = new Vector3(path.x[key].Value, path.z[key].Value, path.yRotation[key].Value);
            Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"{number}, key {key}: {actual} in place of {expected}");
        }
    }

    [Fact]
    public void Routes_prefer_short_steps()
    {
        Place start = new(0), middle = new(1), end = new(2), island = new(3);
        start.Ways.AddRange([end, middle]);
        middle.Ways.AddRange([start, end]);
        Path<IPathNode> route = Pathing.FindPath(start, end)!;
        Assert.Equal([end, middle, start], route);
        Assert.Equal(2, route.TotalCost);
        Assert.Equal([start], Pathing.FindPath(start, start)!);
        Assert.Null(Pathing.FindPath(start, island));
    }

    private sealed class Place(float x) : IPathNode
    {
        public List<IPathNode> Ways { get; } = [];

        public IEnumerable<IPathNode> GetConnections() => Ways;

        public Vector3 GetPosition() => new(x, 0, 0);
    }
}
