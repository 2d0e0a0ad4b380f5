import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

const names = async (page: Awaited<ReturnType<typeof visit>>) => {
  const { data } = await ask(page, 'ada', '/functions/listAutomationRules', {})
  return (data.items as { name: string }[]).map(({ name }) => name).sort()
}

test('two people change one rule: the second save is refused, and nothing is lost', async () => {
  const ada = await visit('/Automations', { person: 'ada' })
  const rule = {
    name: 'Of both',
    scope_type: 'WORKSPACE',
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'task.created', filtersJson: {} },
    actions_json: [{ type: 'notify_creator', params: {} }],
    is_active: true,
  }
  const { data } = await ask(ada, 'ada', '/functions/createAutomationRule', rule)
  await ada.reload()
  await ada.getByRole('button', { name: /^When task created/ }).click()
  const editor = ada.getByRole('dialog', { name: 'Edit automation' })
  await editor.getByRole('textbox', { name: 'Name' }).fill('Of Ada')
  await ask(ada, 'ada', '/functions/updateAutomationRule', { rule_id: data.id, name: 'Of somebody else' })
  await editor.getByRole('button', { name: 'Save automation' }).click()
  await editor.getByText('What you have written is still here.').waitFor()
  await editor.getByRole('button', { name: 'Save mine as a new one' }).click()
  await editor.waitFor({ state: 'hidden' })
  expect(await names(ada)).toEqual(expect.arrayContaining(['Of Ada', 'Of somebody else']))
})

test('a save whose answer is lost makes one rule', async () => {
  const ada = await visit('/Automations', { person: 'ada' })
  await ada.getByRole('button', { name: 'New automation' }).first().click()
  const editor = ada.getByRole('dialog', { name: 'New automation' })
  await editor.getByRole('textbox', { name: 'Name' }).fill('Only once')
  await ada.route(
    '**/functions/createAutomationRule',
    async route => {
      await route.fetch()
      await route.abort('connectionreset')
    },
    { times: 1 },
  )
  await editor.getByRole('button', { name: 'Save automation' }).click()
  await editor.getByText('What you have entered is still here.').waitFor()
  await editor.getByRole('button', { name: 'Try again' }).click()
  await editor.waitFor({ state: 'hidden' })
  expect((await names(ada)).filter(name => name === 'Only once')).toHaveLength(1)
})
