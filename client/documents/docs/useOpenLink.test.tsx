import { fireEvent, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useOpenLink } from '#client/documents/docs/useOpenLink.tsx'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'

const address = `${location.origin}/api/uploads/platform/${'a'.repeat(64)}`

function Text() {
  const openLink = useOpenLink()
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- as documents do
    <div className="rich-text" onClick={openLink}>
      <a href={address}>Plan.docx</a>
    </div>
  )
}

test('a linked file that the browser does not show can be downloaded', async () => {
  const server = vi.fn<typeof fetch>()
  server.mockImplementation(async url =>
    (url as string).endsWith('/media')
      ? Response.json({ grant: '1.x' })
      : new Response('PK', { headers: { 'content-type': 'application/zip' } }),
  )
  vi.stubGlobal('fetch', server)
  vi.spyOn(window, 'open').mockReturnValue({ document: {}, close: () => {} } as unknown as Window)
  onTestFinished(() => {
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  })
  render(
    <>
      <Text />
      <Toaster />
    </>,
  )
  fireEvent.click(screen.getByRole('link', { name: 'Plan.docx' }))
  const download = await screen.findByRole('button', { name: 'Download' })
  const saved: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(`${this.download} ${this.href}`)
  })
  fireEvent.click(download)
  await vi.waitFor(() => expect(saved).toEqual([`Plan.docx ${address}?download=1&grant=1.x`]))
})
