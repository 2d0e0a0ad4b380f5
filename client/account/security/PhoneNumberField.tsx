import './PhoneNumberField.css'
import { useState } from 'react'
import { useText } from '#client/account/security/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SearchList } from '#client/ui/command/SearchList.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import {
  internationalPhone,
  isValidMobileNumber,
  type PhoneCountry,
  phoneCountryName,
  phoneDigits,
  searchCountries,
  SMS_COUNTRIES,
} from '#common/account/phoneNumbers.ts'

/** The letters of a country as the signs that are drawn as its flag. */
const flagOf = ({ code }: PhoneCountry) =>
  String.fromCodePoint(...Array.from(code, letter => 127397 + letter.codePointAt(0)!))

export interface TypedNumber {
  country: PhoneCountry
  digits: string
}

interface PhoneNumberFieldProps {
  value: TypedNumber
  onChange: (value: TypedNumber) => void
  error?: string
}

/** A mobile number as people write it at home, with the country that it belongs to. Below it stands what that makes. */
export function PhoneNumberField({ value, onChange, error }: PhoneNumberFieldProps) {
  const t = useText()
  const { country, digits } = value
  const whole = internationalPhone(digits, country) || `${country.callingCode} •••••••••`
  return (
    <FormField label={t('Mobile number')} error={error} hint={<bdi dir="ltr">{whole}</bdi>}>
      <div className="phone-number" dir="ltr">
        <CountryChoice country={country} onChoose={country => onChange({ country, digits })} />
        <Input
          type="tel"
          autoComplete="tel-national"
          placeholder="912 123 4567"
          value={digits}
          onChange={event => onChange({ country, digits: phoneDigits(event.target.value).slice(0, 15) })}
        />
        {isValidMobileNumber(digits, country) && <CheckGlyph />}
      </div>
    </FormField>
  )
}

function CountryChoice({ country, onChoose }: { country: PhoneCountry; onChoose: (country: PhoneCountry) => void }) {
  const t = useText()
  const { language } = useLanguage()
  const [isOpen, setIsOpen] = useState(false)
  const [query, setQuery] = useState('')
  const nameOf = (each: PhoneCountry) => phoneCountryName(each, language)
  const [first, ...others] = SMS_COUNTRIES
  const sorted = [first!, ...others.toSorted((one, other) => nameOf(one).localeCompare(nameOf(other), language))]
  const open = (next: boolean) => {
    setIsOpen(next)
    setQuery('')
  }
  return (
    <Popover open={isOpen} onOpenChange={open}>
      <PopoverTrigger>
        <button
          type="button"
          className="phone-number-country"
          aria-label={`${t('Country or calling code')}: ${nameOf(country)}`}
        >
          <span aria-hidden>{flagOf(country)}</span>
          {country.callingCode}
          <ChevronDownGlyph />
        </button>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Country or calling code')} className="phone-number-countries">
        <SearchList
          label={t('Country or calling code')}
          placeholder={t('Search country or code')}
          query={query}
          onQueryChange={setQuery}
          options={searchCountries(query, sorted)}
          keyOf={({ code }) => code}
          isChosen={each => each === country}
          onChoose={chosen => {
            onChoose(chosen)
            open(false)
          }}
          empty={t('No country found')}
        >
          {each => (
            <>
              <span aria-hidden>{flagOf(each)}</span>
              <span className="min-w-0 flex-1 truncate">{nameOf(each)}</span>
              <bdi dir="ltr" className="text-muted">
                {each.callingCode}
              </bdi>
              {each === country && <CheckGlyph />}
            </>
          )}
        </SearchList>
      </PopoverContent>
    </Popover>
  )
}
