/**
 * Says in one sentence why the application cannot start here, where its loader would turn for ever. This runs before the
 * application and in browsers of any age: write it as they were written for twenty years ago.
 */
(function () {
  function refuse(sentence) {
    document.body.innerHTML = '<p id="refusal" role="alert"></p>'
    document.getElementById('refusal').appendChild(document.createTextNode(sentence))
  }

  function mayStore() {
    try {
      window.localStorage.getItem('')
      return true
    } catch (forbidden) {
      return false
    }
  }

  // The browsers that the application is built for have it, and older ones have not.
  if (!Object.hasOwn) refuse('This browser is too old for the language lab: please update it, or use another one.')
  else if (!mayStore())
    refuse('This browser may not store anything for the language lab: please allow cookies and site data for this page.')
})()
