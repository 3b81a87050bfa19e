; Who speaks in the game, in every language: without haste.
(voice_cmu_us_slt_arctic_hts)
(set! hts_engine_params (append hts_engine_params '(("-r" 0.88))))
