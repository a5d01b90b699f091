/* Tells the user if the app's scripts haven't loaded or this browser is too old for them. So it must run in old browsers. */
window.addEventListener('load', function () {
  var bar = document.getElementById('pgLoaderProgress')
  // The app moves the bar first of all.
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
