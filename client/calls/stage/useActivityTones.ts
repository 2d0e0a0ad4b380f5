import { useEffect, useRef } from 'react'
import type { MediaRoomState } from '#client/calls/room/createMediaRoom.ts'

/** From which pitch to which: low for a raised hand, higher for a message. */
const pitches = { hand: [520, 660], chat: [660, 880] } as const

/** Short enough to talk over. */
function playActivityTone(kind: keyof typeof pitches) {
  const context = new AudioContext()
  const now = context.currentTime
  const [from, to] = pitches[kind]
  const oscillator = context.createOscillator()
  oscillator.frequency.setValueAtTime(from, now)
  oscillator.frequency.exponentialRampToValueAtTime(to, now + 0.12)
  const gain = context.createGain()
  gain.gain.setValueAtTime(0.0001, now)
  gain.gain.exponentialRampToValueAtTime(0.065, now + 0.025)
  gain.gain.exponentialRampToValueAtTime(0.0001, now + 0.23)
  oscillator.connect(gain).connect(context.destination)
  oscillator.onended = () => void context.close().catch(() => {})
  oscillator.start(now)
  oscillator.stop(now + 0.24)
}

/** Lets people hear that somebody else writes, or wants to speak. */
export function useActivityTones({ peers, news }: MediaRoomState) {
  const hands = peers.filter(({ handRaised }) => handRaised).length
  const before = useRef(hands)
  useEffect(() => {
    if (hands > before.current) playActivityTone('hand')
    before.current = hands
  }, [hands])
  useEffect(() => {
    if (news) playActivityTone('chat')
  }, [news])
}
