import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { HostedForwardingEditor } from '#client/email/policies/HostedForwardingEditor.tsx'

const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString()

test.each([
  ['Verified destination:', { verifiedUntil: inDays(90) }],
  ['Destination verification expired. Incoming mail stays here.', { verifiedUntil: inDays(-1), isEndTold: true }],
  // Its mailbox was disconnected, and the address is still verified.
  ['Forwarding has ended. Incoming mail stays here.', { verifiedUntil: inDays(90), isEndTold: true }],
])('whoever forwards their mail reads how that stands: %s', (words, state) => {
  const forwarding = { targetConnectionId: 'other', address: 'other@example.com', keepCopy: true, ...state }
  const nothing = () => {}
  render(
    <HostedForwardingEditor
      forwarding={forwarding}
      connectionId="own"
      isActive={false}
      onChange={nothing}
      onReview={nothing}
    />,
  )
  expect(document.body.textContent).toContain(words)
})
