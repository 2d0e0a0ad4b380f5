import { expect, test } from 'vitest'
import { freeKey } from '#common/crm/configuration/freeKey.ts'

test.each([
  ['Üyelik', 'uyelik'],
  ['İş Ortağı', 'is-ortagi'],
  ['Ağır çekim', 'agir-cekim'],
  ['فروش', 'stage'],
])('the code of %s is %s', (name, key) => expect(freeKey(name, [], 'stage')).toBe(key))
