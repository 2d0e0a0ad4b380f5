import { z } from 'zod'
import * as functions from '#common/crm/market/loyalty/functions.ts'
import { POLICY_NUMBERS, REWARD_STATES } from '#common/crm/market/loyalty/records.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, revision } from '#server/core/inputs.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { readPolicy } from '#server/crm/market/loyalty/countPoints.ts'
import { noteReferral } from '#server/crm/market/loyalty/noteReferral.ts'
import { readLoyalty, redeemPoints, settleReward } from '#server/crm/market/loyalty/rewards.ts'
import { saveKnown } from '#server/crm/market/saveKnown.ts'

const numberOf = ({ least, most }: { least: number; most: number }) => z.int().min(least).max(most)
const evidence = z.string().trim().max(2000)

/** Thanks customers for what they buy, and for whom they bring along. */
export default feature(functions, f => {
  const permissions = { read: 'crm.access' }
  const policy = {
    label: z.string().trim().min(1).max(160),
    enabled: z.boolean(),
    pointsPerWonDeal: numberOf(POLICY_NUMBERS.pointsPerWonDeal),
    referralPoints: numberOf(POLICY_NUMBERS.referralPoints),
    cap: numberOf(POLICY_NUMBERS.cap),
  }
  f.record('CrmLoyaltyPolicy', { fields: policy, parent: 'Workspace', read: 'VIEW', write: 'SYSTEM', permissions })
  f.function(
    'saveLoyaltyPolicy',
    { input: { ...policy, revision }, access: configuresCrm, once: 'LOYALTY_POLICY' },
    async ({ revision, ...typed }, c) => {
      const id = fixedId(c.caller.workspace, 'loyalty') // of two who begin at once, one finds it taken
      return saveKnown('CrmLoyaltyPolicy', await readPolicy(c), { id, ...typed }, revision, c)
    },
  )

  const reward = {
    customer_id: id,
    reward: z.string().trim().min(1).max(500),
    points: numberOf({ least: 1, most: POLICY_NUMBERS.cap.most }),
  }
  f.record('CrmReward', {
    fields: {
      ...reward,
      state: z.enum(REWARD_STATES),
      settled_by: email.optional(),
      settled_at: z.iso.datetime().optional(),
      evidence: evidence.optional(),
    },
    parent: { CrmCustomer: 'customer_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions,
    isReadWithParent: true,
  })
  f.function(
    'readLoyalty',
    { input: { customer_id: id }, access: on('CrmCustomer', 'customer_id', 'VIEW') },
    readLoyalty,
  )
  f.function(
    'redeemPoints',
    {
      input: { ...reward, policyVersion: z.string().max(50) },
      access: on('CrmCustomer', 'customer_id', 'EDIT'),
      once: 'LOYALTY_REDEEM',
    },
    redeemPoints,
  )
  f.function(
    'settleReward',
    {
      input: {
        reward_id: id,
        revision: z.string().max(50),
        state: z.enum(REWARD_STATES).exclude(['RESERVED']),
        evidence,
      },
      access: on('CrmReward', 'reward_id', 'EDIT'),
      once: 'LOYALTY_FULFILL',
    },
    settleReward,
  )

  const referral = { lead_id: id, customer_id: id, evidence }
  f.record('CrmReferral', {
    fields: referral,
    parent: { CrmRecord: 'lead_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions,
    isReadWithParent: true,
    index: ['customer_id'],
  })
  f.function(
    'noteReferral',
    {
      input: { ...referral, evidence: evidence.min(1), revision },
      access: on('CrmRecord', 'lead_id', 'EDIT'),
      once: 'REFERRAL',
    },
    noteReferral,
  )
})
