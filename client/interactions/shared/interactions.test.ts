import { expect, test } from 'vitest'
import { RequestError } from '#client/core/http/RequestError.ts'
import { interactionErrorText } from '#client/interactions/interactionErrorText.ts'
import { interactionChannelLink, interactionSpaceLink } from '#client/interactions/shared/interactionNativeResources.ts'

const refusal = (message: string, translations?: string[]) =>
  new RequestError('Refused', undefined, undefined, { status: 409, data: { message, translations } })

test.for([
  ['Expected revision 4 but found 5', 'en', 'Expected revision 4 but found 5'],
  ['Expected revision 4 but found 5', 'fa', /^اطلاعات در همین زمان/],
  ['Expected revision 4 but found 5', 'tr', /^Bilgiler bu esnada/],
  ['Workspace was not found', 'tr', /^Bu öğe bulunamadı/],
  ['No permission, or it was not found', 'tr', /^Bu işlemi/],
  ['Something odd', 'tr', 'Something odd'],
  ['Something odd', 'fa', /^عملیات انجام نشد/],
  ['ناموفق بود', 'fa', 'ناموفق بود'],
  ['', 'en', 'Please try again.'],
  ['', 'tr', /^İşlem gerçekleştirilemedi/],
] as const)('"%s" reads in %s as it should', ([message, language, text]) => {
  expect(interactionErrorText(refusal(message), language)).toMatch(text)
})

test('a refusal that brings its translation is shown in it', () => {
  expect(interactionErrorText(refusal('Odd.', ['عجیب.', 'Tuhaf.']), 'fa')).toBe('عجیب.')
})

test('links lead to the channel and the space, also if only the id is known', () => {
  expect(interactionChannelLink({ id: '42' })).toBe('/Chat?channel=interaction-channel-42')
  expect(interactionSpaceLink({ id: '42' })).toBe('/SpaceDetail?space_id=interaction-space-42')
  expect(interactionSpaceLink({ id: '42', native_space_id: 's', sender_workspace: { id: 'w' } })).toBe(
    '/SpaceDetail?space_id=s&workspace_id=w',
  )
})
