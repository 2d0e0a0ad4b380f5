const states = { ':hover': '.is-hover', ':active': '.is-pressed', ':focus-visible': '.is-focused' }

/** For the kit page: lets a class stand for the pointer or the keyboard, so that one picture shows all states. */
export function showPointerStates() {
  for (const sheet of document.styleSheets) copyRules(sheet)
}

function copyRules(rules: CSSStyleSheet | CSSGroupingRule) {
  for (let at = rules.cssRules.length - 1; at >= 0; at--) {
    const rule = rules.cssRules[at]!
    if (rule instanceof CSSStyleRule) {
      let selector = rule.selectorText
      for (const [state, name] of Object.entries(states)) selector = selector.replaceAll(state, name)
      if (selector !== rule.selectorText) rules.insertRule(`${selector} { ${rule.style.cssText} }`, at + 1)
    } else if (rule instanceof CSSGroupingRule) copyRules(rule)
  }
}
