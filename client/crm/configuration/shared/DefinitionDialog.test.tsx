import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Configured, VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Fare: VersionedDefinition
    FareVersion: VersionOf<{ toll: number }>
  }
}
const fare = { id: 'ferry', name: 'Ferry', key: 'ferry', archived: false, version: 2 } as RecordOf<'Fare'>

test('an editor begins with the draft, and publishes only if somebody says so', async () => {
  const answers: Record<string, object> = {
    FareVersion: [
      { id: 'second', definition_id: 'ferry', version: 2, toll: 5 },
      { id: 'draft', definition_id: 'ferry', version: 0, toll: 7 },
    ],
    Fare: [fare],
  }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: Object.entries(answers).find(([kind]) => url.includes(`/${kind}/`))?.[1] ?? {},
  }))
  const saved: (Configured & { toll?: number })[] = []
  function Editor() {
    const definition = useDefinition('Fare', fare, now => ({ toll: now?.toll }), 'FareVersion')
    const { toll } = definition.fields
    return (
      <DefinitionDialog
        title="Fare"
        definition={definition}
        save={async input => void saved.push({ ...input, toll })}
        onClose={() => {}}
      >
        Toll: {toll}
      </DefinitionDialog>
    )
  }
  render(<Editor />, { wrapper: MemoryRouter })
  await screen.findByText(/Toll: 7/)
  fireEvent.click(screen.getByRole('button', { name: 'Save draft' }))
  await waitFor(() => expect(saved).toMatchObject([{ id: 'ferry', toll: 7, publish: false }]))
  fireEvent.click(await screen.findByRole('checkbox', { name: /Publish/ }))
  fireEvent.click(await screen.findByRole('button', { name: 'Publish' }))
  await waitFor(() => expect(saved[1]).toMatchObject({ publish: true }))
})
