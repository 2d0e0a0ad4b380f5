import type { Access, Rule } from '#server/core/access.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Settings } from '#server/core/settings.ts'

/** Opens something to those alone who try the assistant out. Others see nothing of it, and it answers them nothing. */
export const forPreview =
  ({ PREVIEW_ACCOUNTS }: Pick<Settings, 'PREVIEW_ACCOUNTS'>) =>
  <Input>(rule: Rule<Input>): Access<Input> => [
    {
      needs: 'session',
      check(_, { caller }) {
        if (!PREVIEW_ACCOUNTS.includes(caller.email)) throw forbidden()
      },
    },
    rule,
  ]
