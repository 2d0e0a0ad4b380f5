import type { Page } from 'playwright-core'

/** Puts somebody into the simple view, in which the people of tests are not by themselves, or back into the other one. */
export async function chooseView(page: Page, person: string, isSimple: boolean) {
  const headers = { authorization: `Bearer ${person}`, 'x-workspace-id': 'workspace' }
  const [mode] = await (await page.request.get('/api/entities/SimpleView?scope=mode', { headers })).json()
  const data = { revision: mode.revision, value: isSimple }
  await page.request.put('/api/auth/simple-view/mode', { headers, data })
}
