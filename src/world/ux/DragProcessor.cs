using System;
using Stage;
using Stage.Input;

namespace CV.Praxel;

/// <summary>Turns a camera as the player drags, and lets it glide on. Offered to programs that build on this one.</summary>
public class DragProcessor
{
    /// <summary>Slower movement counts as rest.</summary>
    private const float _momentumMovementThreshold = 0.5f;

    private bool _restrictCameraAngle;
    private float _minAngle;
    private float _maxAngle;
    private float _currentAngle;
    private bool _reverseDrag;
    private float _momentumInputDelta;
    private float _momentumPositionInput;
    private float _cameraMovementModifier;
    private float _momentumDecay = 7.5f;
    private bool _draggedThisFrame;
    private bool _draggedLastFrame;
    private Func<float>? _inputGetter;

    /// <param name="inputGetter">Where the finger or the pointer is.</param>
    /// <param name="movementModifier">The angle for a step of the input.</param>
    /// <param name="momentumDecay">The share of the speed that is lost in a second.</param>
    public void Setup(
        float startingAngle, Func<float> inputGetter, float movementModifier, bool restrictCameraAngle, float minAngle, float maxAngle,
        bool reverseDrag = false, float momentumDecay = 7.5f)
    {
        (_currentAngle, _inputGetter, _cameraMovementModifier) = (startingAngle, inputGetter, movementModifier);
        (_restrictCameraAngle, _minAngle, _maxAngle) = (restrictCameraAngle, minAngle, maxAngle);
        (_reverseDrag, _momentumDecay) = (reverseDrag, momentumDecay);
    }

    public void SetDraggedThisFrame(bool dragged) => _draggedThisFrame = dragged;

    public float GetCurrentAngle() => _currentAngle;

    public void CalculateDragEffect(float screenDelta) => Turn(screenDelta);

    /// <summary>Called in each frame.</summary>
    public void ProcessCameraMomentum()
    {
        if (_draggedThisFrame)
        {
            float input = _inputGetter!();
            _momentumInputDelta = _momentumPositionInput != 0 ? input - _momentumPositionInput : 0;
            _momentumPositionInput = input;
            _draggedLastFrame = true;
            return;
        }

        int touches = Touches.Count;
        if (touches == 0 && !Mouse.IsHeld(MouseButton.Left) || touches == 1 && _draggedLastFrame)
        {
            if (_momentumInputDelta != 0) Turn(_reverseDrag ? -_momentumInputDelta : _momentumInputDelta);
            _momentumInputDelta *= MathF.Max(0, 1 - _momentumDecay * Time.Delta);
            if (MathF.Abs(_momentumInputDelta) < _momentumMovementThreshold) _momentumInputDelta = 0;
            _draggedLastFrame = false;
            return;
        }

        ClearMomentum();
    }

    public void ClearMomentum() => (_momentumInputDelta, _momentumPositionInput, _draggedLastFrame) = (0, 0, false);

    private void Turn(float delta)
    {
        _currentAngle += _cameraMovementModifier * delta;
        if (_restrictCameraAngle) _currentAngle = Math.Clamp(_currentAngle, _minAngle, _maxAngle);
    }
}
