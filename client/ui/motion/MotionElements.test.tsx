/*
 * Checks how motion props become keyframes and timings, and when elements really animate. A mock
 * takes the place of the browser's animate method, so the tests read the frames passed to it and
 * nothing moves.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MotionElements } from '#client/ui/motion/MotionElements.tsx'
import { cardRiseVariants, pressFeedback } from '#client/ui/motion/presets.ts'
import { motionKeyframe, motionTiming } from '#client/ui/motion/runMotion.ts'

const animate = vi.fn<Element['animate']>(() => ({ cancel: () => {} }) as Animation)
beforeEach(() => {
  animate.mockClear()
  HTMLElement.prototype.animate = animate
})
afterEach(() => Reflect.deleteProperty(HTMLElement.prototype, 'animate'))

test('all that moves an element goes into one transform', () => {
  // Missing axes get their resting values, while undefined styles and the transition stay out of
  // the frame.
  expect(motionKeyframe({ x: 10, rotate: 45, opacity: 0, color: undefined, transition: { duration: 1 } })).toEqual({
    transform: 'translate3d(10px, 0px, 0) rotate(45deg) scale(1, 1)',
    opacity: 0,
  })
})

// Seconds become milliseconds: 0.22 gives 220, 2 is held down to 240, and no duration gives 180.
test.each([
  [2, 240],
  [0.22, 220],
  [undefined, 180],
])('a movement of %s s lasts %s ms', (duration, ms) => {
  expect(motionTiming({}, { duration, ease: [0.22, 1, 0.36, 1] })).toMatchObject({
    duration: ms,
    easing: 'cubic-bezier(0.22,1,0.36,1)',
  })
})

test('cards arrive with their parent once, and answer the pointer but no finger that only passes', () => {
  const page = (text: string) => (
    <MotionElements.section initial="hidden" animate="show">
      <MotionElements.div variants={cardRiseVariants} {...pressFeedback}>
        {text}
      </MotionElements.div>
    </MotionElements.section>
  )
  const { rerender } = render(page('Card'))
  rerender(page('Changed'))
  // The second render repeats the same states, so the arrival must not play again.
  expect(animate.mock.calls).toHaveLength(1)
  const card = screen.getByText('Changed')
  // Skips the arrival and takes the second frame of each later call, where the movement ends.
  const states = () => animate.mock.calls.slice(1).map(([frames]) => (frames as Keyframe[])[1]!.transform)
  fireEvent.pointerEnter(card, { pointerType: 'touch' })
  expect(states()).toEqual([])
  fireEvent.pointerDown(card)
  fireEvent.pointerUp(card)
  const rest = 'translate3d(0px, 0px, 0) rotate(0deg) scale(1, 1)'
  expect(states()).toEqual(['translate3d(0px, 0px, 0) rotate(0deg) scale(0.98, 0.98)', rest])
})
