import { expect, test } from 'vitest'
import type { ProcessPlan } from '#common/automations/process/processPlan.ts'
import { ask, readMailTo, visit } from '#tests/journey.ts'
import { password } from '#tests/people.ts'

test('a member describes a purchase, an admin lets it run, and who approves it does so on a phone', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const makeList = (name: string, list_type: string) =>
    ask(ada, 'ada', '/entities/List', { name, space_id: 'studio', list_type })
  const { id: orders } = await makeList('Orders', 'list')
  await makeList('Requests', 'form')
  const email = 'cem@example.com'
  await ask(ada, 'ada', '/workspaces/workspace/invites', { email, role_id: 'workspace-user' })
  const { token: invite_token } = await readMailTo(email)
  const newcomer = { invite_token, password, full_name: 'Cem' }
  const { token: cem } = await ask(ada, '', '/auth/workspace-invite/complete', newcomer)
  const readTasks = async () => {
    const tasks = await ask(ada, 'ada', '/entities/Task/filter', { query: { list_id: orders } })
    return tasks.map(({ title, description }: { title: string; description?: string }) => {
      // Whoever does it reads there what is to be bought.
      expect(description).toContain('What is needed: Valve')
      return title
    })
  }

  const bea = await visit('/OfficeAutomation?tab=process', { person: 'bea' })
  await bea.getByRole('button', { name: 'New process' }).click()
  const told = 'A purchase. Above 1,000 the boss approves it. Then create the task “Order it” in Orders.'
  await bea.getByLabel('Describe the process').fill(told)
  await bea.getByRole('button', { name: 'Design the process' }).click()
  // What the words do not say is asked, and settled as soon as it is chosen.
  await bea.getByText('Who is it: “The boss approves it”?').waitFor()
  await bea.getByRole('button', { name: 'Publish process' }).click()
  await bea.getByText('Choose a person for every approval').waitFor()
  await bea.getByLabel('Choose person').click()
  await bea.getByRole('option', { name: 'Cem' }).click()
  await bea.getByText('Who is it: “The boss approves it”?').waitFor({ state: 'detached' })
  await bea.getByRole('button', { name: 'Publish process' }).click()
  await bea.getByText('Waits for approval').first().waitFor()

  await ada.goto('/Inbox')
  await ada.getByText('This automation waits for your approval').click()
  await ada.getByRole('button', { name: 'Approve', exact: true }).click()

  // Without any reload, it can begin. To test it makes nothing.
  await bea.getByRole('link', { name: 'Run process', exact: true }).waitFor()
  await bea.getByRole('button', { name: 'Test process' }).click()
  const fill = async (price: string) => {
    await bea.getByLabel('What is needed').fill('Valve')
    await bea.getByRole('textbox', { name: 'Price' }).fill(price)
  }
  await fill('1500')
  await bea.getByRole('button', { name: 'Submit test form' }).click()
  await bea.getByRole('button', { name: 'Approve test' }).click()
  await bea.getByText('Task: Order it · Orders').waitFor()
  await bea.getByText('Test completed').waitFor()
  expect(await readTasks()).toEqual([])

  await bea.getByRole('link', { name: 'Run process', exact: true }).click()
  await fill('1500')
  await bea.getByRole('button', { name: 'Submit' }).click()
  await bea.waitForURL('**/OfficeAutomation?*')

  const phone = await visit('/Inbox', { person: cem, width: 390 })
  await phone.getByText('Your approval is needed').click()
  await phone.getByText('Valve').waitFor()
  await phone.getByText('The boss approves it', { exact: true }).waitFor()
  expect(await readTasks()).toEqual([])
  await phone.getByRole('button', { name: 'Approve' }).click()
  await expect.poll(readTasks).toEqual(['Order it'])

  // Below the limit nobody is asked.
  await bea.getByRole('button', { name: /^Purchase request/ }).click()
  await bea.getByRole('link', { name: 'Run process', exact: true }).click()
  await fill('900')
  await bea.getByRole('button', { name: 'Submit' }).click()
  await expect.poll(readTasks).toEqual(['Order it', 'Order it'])
})

test('a process is changed beside its drawing, and an admin lets it run again where it stands', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: formListId } = await ask(ada, 'ada', '/entities/List', {
    name: 'Asked',
    space_id: 'studio',
    list_type: 'form',
  })
  const plan: ProcessPlan = {
    title: 'New poster',
    language: 'en',
    fields: [{ type: 'TEXT', label: 'What' }],
    questions: [],
    steps: [{ kind: 'approval', label: 'Check the draft', condition: 'always', email: 'ada@example.com' }],
  }
  const { data } = await ask(ada, 'bea', '/functions/publishProcess', { plan, formListId })
  const { id: rule_id, record_revision: base } = data.rule
  await ask(ada, 'ada', '/functions/approveAutomationRule', { rule_id, base })

  const bea = await visit(`/OfficeAutomation?tab=process&process=${rule_id}`, { person: 'bea' })
  const edit = () => bea.getByRole('button', { name: 'Edit diagram' }).click()
  const save = () => bea.getByRole('button', { name: 'Save automation' }).click()
  await edit()
  await bea.getByRole('textbox', { name: 'Name' }).fill('Posters')
  await save()
  // Another name changes nothing of what was approved.
  await bea.getByRole('link', { name: 'Run process', exact: true }).waitFor()
  await edit()
  await bea
    .getByRole('group', { name: 'Posters' })
    .getByRole('button', { name: /^Check the draft/ })
    .click()
  await bea.getByRole('textbox', { name: 'Title' }).fill('Check the colours')
  await bea
    .getByRole('group', { name: 'Posters' })
    .getByRole('button', { name: /^Check the colours/ })
    .waitFor()
  await save()
  await bea.getByText('Waits for approval').first().waitFor()

  await ada.goto('/OfficeAutomation?tab=process')
  await ada.getByRole('button', { name: /^Posters/ }).click()
  await ada.getByRole('button', { name: 'Approve', exact: true }).click()
  await bea.getByRole('link', { name: 'Run process', exact: true }).waitFor()
})

test('whoever makes the first space of a workspace on the way to a process has nothing more to choose for it', async () => {
  const una = await visit('/', { person: 'una', workspace: '' })
  await una.getByRole('button', { name: 'New workspace' }).click()
  await una.getByRole('textbox', { name: 'Name' }).fill('Lighthouse')
  await una.keyboard.press('Enter')
  await una.getByRole('button', { name: 'Skip all' }).click()
  await una.getByRole('heading', { name: /^Good/ }).waitFor()

  await una.goto('/OfficeAutomation?tab=process')
  await una.getByRole('button', { name: 'New process' }).click()
  await una.getByLabel('Describe the process').fill('A purchase. Then create the task “Order it”.')
  await una.getByRole('button', { name: 'Design the process' }).click()
  await una.getByRole('main').getByRole('button', { name: 'Create Space' }).click()
  await una.getByRole('dialog').getByRole('textbox', { name: 'Name' }).fill('Hall')
  await una.getByRole('button', { name: 'Next' }).click()
  await una.getByRole('button', { name: 'Create', exact: true }).click()
  await una.getByText('Forms lie in a space, and there is none yet.').waitFor({ state: 'detached' })
  await una.getByRole('button', { name: 'Publish process' }).click()
  await una.getByRole('link', { name: 'Run process', exact: true }).waitFor()
})
