import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { MessageFiles } from '#client/files/shared/message/MessageFiles.tsx'

test('what comes with a Persian message is played and opened from left to right on an English page', () => {
  render(
    <div dir="rtl">
      <MessageFiles files={[{ file_name: 'plan.txt', file_url: '/uploads/plan.txt' }]} />
    </div>,
  )
  expect(screen.getByText('plan.txt').closest('[dir=ltr], [dir=rtl]')).toHaveProperty('dir', 'ltr')
})
