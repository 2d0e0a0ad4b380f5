/*
 * Creates or edits the connection to a WooCommerce shop. Its fields live in one definition: the
 * inputs write to it through replace, and saving reads them from there. Saving opens only when the
 * review is ticked, the origin can be read, and a secret is either given or already kept.
 */
import { useState } from 'react'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { saveCommerceConnection } from '#client/crm/market/commerce/data.ts'
import { useText } from '#client/crm/market/copy.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { SHOP_GATEWAYS } from '#common/crm/market/commerce/records.ts'
import { readOrigin } from '#common/crm/messaging/channels/readOrigin.ts'

interface CommerceConnectionEditorProps {
  /** Missing for a new one. */
  connection?: RecordOf<'CrmCommerceConnection'>
  onClose: () => void
}

/**
 * Lengths in characters. The upper one limits what can be typed into the field, the lower one
 * decides whether saving opens.
 */
const SECRET = { least: 32, most: 256 }

/** Connects a shop. The secret with which it signs is never shown again. */
export default function CommerceConnectionEditor({ connection, onClose }: CommerceConnectionEditorProps) {
  const t = useText()
  // A new connection starts switched off, with amounts in major units and no gateway. The secret
  // starts empty for an existing one too, and is not filled from the record; left empty, it is
  // sent as undefined.
  const definition = useDefinition('CrmCommerceConnection', connection, now => ({
    storeOrigin: now?.storeOrigin ?? '',
    enabled: now?.enabled ?? false,
    amountUnit: now?.amountUnit ?? 'MAJOR',
    paymentProvider: now?.paymentProvider ?? 'NONE',
    secret: '',
  }))
  const { fields, replace, request } = definition
  const { storeOrigin, enabled, amountUnit, paymentProvider } = fields
  // Both the length check and the request use the trimmed text, so that spaces caught while
  // copying neither count towards the 32 characters nor become part of the secret.
  const secret = fields.secret.trim()
  // The last secret made here. The field shows plain text only while it holds exactly this value;
  // one changed character hides it again, and a secret typed by hand stays hidden.
  const [made, setMade] = useState('')
  function makeSecret() {
    // Two UUIDs of 36 characters make 72, which lies between the bounds of 32 and 256. Browsers
    // offer randomUUID only in secure contexts, such as pages served over HTTPS.
    const next = `${crypto.randomUUID()}${crypto.randomUUID()}`
    setMade(next)
    replace({ secret: next })
  }
  // A secret that is typed has to be long enough even where one is already kept: 10 characters
  // block saving in both cases. An empty field passes for an existing connection and blocks a new
  // one.
  const hasSecret = secret ? secret.length >= SECRET.least : !!connection
  const originHint = t('Enter the address of the shop, such as https://shop.example.com.')
  const isWrong = storeOrigin.length > 8 && !readOrigin(storeOrigin)
  const [isReviewed, tick] = useReviewTick(fields)
  return (
    <DefinitionDialog
      title={t('Reviewed WooCommerce connection')}
      nameLabel={t('Connection label')}
      definition={definition}
      canSave={isReviewed && hasSecret && !!readOrigin(storeOrigin)}
      save={input =>
        request.send(
          saveCommerceConnection,
          { ...input, storeOrigin, enabled, amountUnit, paymentProvider, secret: secret || undefined },
          input.name,
        )
      }
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField label={t('Original HTTPS store origin')} hint={originHint} error={isWrong ? originHint : undefined}>
        <Input
          dir="ltr"
          inputMode="url"
          maxLength={300}
          value={storeOrigin}
          onChange={event => replace({ storeOrigin: event.target.value })}
        />
      </FormField>
      <FormField
        label={t('Private webhook secret, at least 32 characters')}
        hint={
          connection
            ? t('Leave it empty to keep the present one.')
            : t('Copy it before you save: the shop asks for the same where you add its webhook.')
        }
      >
        <div className="flex gap-sm">
          <Input
            dir="ltr"
            type={made && made === fields.secret ? 'text' : 'password'} // it has to be copied into the shop
            autoComplete="new-password"
            maxLength={SECRET.most}
            value={fields.secret}
            onChange={event => replace({ secret: event.target.value })}
          />
          <Button type="button" variant="outline" onClick={makeSecret}>
            {t('Make a secret')}
          </Button>
        </div>
      </FormField>
      <div className="grid gap-lg md:grid-cols-2">
        <ChoiceField
          label={t('Original source amount unit')}
          value={amountUnit}
          onChange={unit => replace({ amountUnit: unit })}
          options={[
            ['MAJOR', t('Currency major unit')],
            ['RIAL', t('Rial')],
            ['TOMAN', t('Toman')],
          ]}
        />
        <ChoiceField
          label={t('Gateway reference source')}
          value={paymentProvider}
          onChange={gateway => replace({ paymentProvider: gateway })}
          options={SHOP_GATEWAYS.map(gateway => [gateway, gateway] as const)}
        />
      </div>
      <Checkbox checked={enabled} onCheckedChange={isOn => replace({ enabled: isOn })}>
        {t('Accept authenticated order observations')}
      </Checkbox>
      {tick}
    </DefinitionDialog>
  )
}
