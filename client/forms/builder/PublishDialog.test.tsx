import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { registerPages } from '#client/core/navigation/pageRegistry.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { PublishDialog } from '#client/forms/builder/PublishDialog.tsx'
import { createFormElement } from '#common/forms/formElements.ts'
import { onlyFrom } from '#common/office/registration.ts'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
})

const series = { id: 'permits', name: 'Permits', prefix: 'PER', documentKind: 'FormResponse' }

test.each([
  ['a series that is closed to them', false, {}, 1],
  ['a series that is open to them', true, {}, 0],
  ['a colleague who finalizes the response', false, { trigger: 'finalize' as const }, 0],
])(
  'whoever lets visitors fill in a form with a number from %s reads whether they get it',
  async (_, publicEnabled, more, hints) => {
    registerPages({ 'pages/FormPublicResponder.tsx': () => Promise.resolve({ default: () => null }) })
    setActiveWorkspaceId(crypto.randomUUID()) // each remembers what the server has said
    const data = { ready: true, setupReady: true, code: '', series: [{ ...series, publicEnabled }] }
    httpClient.transport = () => Promise.resolve({ status: 200, data: { data } })
    const number = {
      ...createFormElement('REGISTRATION_NUMBER', 'Number'),
      registration: { ...onlyFrom(series), ...more },
    }
    const schema = { title: 'Permit', pages: [{ id: 'page', title: '', elements: [number] }], settings: {} }
    function Dialog() {
      const request = useRequest('FORM')
      return (
        <PublishDialog
          schema={schema}
          canBePublic
          request={request}
          publish={() => Promise.resolve()}
          onClose={() => {}}
        >
          {null}
        </PublishDialog>
      )
    }
    render(<Dialog />)
    const findHints = () => screen.queryAllByText(/Visitors get no official number/)
    expect(findHints()).toEqual([])
    await act(async () => fireEvent.click(screen.getByLabelText('Anyone with the link can fill it in')))
    expect(findHints()).toHaveLength(hints)
  },
)
