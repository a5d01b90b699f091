/* Speaks up when the app's own scripts don't run, because they haven't come or this browser is too old for them. So it uses nothing new. */
window.addEventListener('load', function () {
  var bar = document.getElementById('pgLoaderProgress')
  // The first thing that the app does is to move the bar.
  if (!bar || bar.style.width !== '10%') return
  document.getElementById('pgLoadStatus').hidden = true
  document.getElementById('pgLoadError').hidden = false
  document.getElementById('pgRetry').onclick = function () {
    location.reload()
  }
  var hint = document.getElementById('pgLoadErrorMsg')
  hint.hidden = false
  hint.textContent = 'If that doesn’t help, update this browser or use another one.'
})
